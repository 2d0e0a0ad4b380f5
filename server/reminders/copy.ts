import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Task reminder': ['یادآور تسک', 'Görev hatırlatıcısı'],
  'Choose a future time.': ['زمانی در آینده انتخاب کنید.', 'Gelecekte bir zaman seçin.'],
})
