import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Estimated effort': ['زمان تخمینی', 'Tahmini süre'],
  'Reported progress (%)': ['پیشرفت اعلام‌شده (٪)', 'Bildirilen ilerleme (%)'],
})
