import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Estimated effort': ['زمان تخمینی', 'Tahmini süre'],
  'Reported progress (%)': ['پیشرفت اعلام‌شده (٪)', 'Bildirilen ilerleme (%)'],
  Hours: ['ساعت', 'Saat'],
  Minutes: ['دقیقه', 'Dakika'],
  h: ['س', 'sa'],
  m: ['د', 'dk'],
})
