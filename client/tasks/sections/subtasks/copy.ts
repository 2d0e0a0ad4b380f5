import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'New subtask': ['زیرتسک جدید', 'Yeni alt görev'],
  'Add a subtask': ['افزودن زیرتسک', 'Alt görev ekle'],
  'There are no subtasks.': ['زیرتسکی نیست.', 'Alt görev yok.'],
  '{0} of {1} done': ['{0} از {1} انجام شده', '{0} / {1} tamamlandı'],
})
