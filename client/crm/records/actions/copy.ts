import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Convert to deal': ['تبدیل به فرصت فروش', 'Fırsata dönüştür'],
  'Open the deal': ['باز کردن فرصت فروش', 'Fırsatı aç'],
  'Move stage': ['تغییر مرحله', 'Aşamayı değiştir'],
  'Change status': ['تغییر وضعیت', 'Durumu değiştir'],
  '“{0}” was not changed': ['«{0}» تغییر نکرد', '“{0}” değiştirilmedi'],
  '“{0}” was archived': ['«{0}» بایگانی شد', '“{0}” arşivlendi'],
})
