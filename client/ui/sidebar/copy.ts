import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Private: ['خصوصی', 'Özel'],
  'Expand section': ['باز کردن بخش', 'Bölümü genişlet'],
  'Collapse section': ['بستن بخش', 'Bölümü daralt'],
  'Expand {0}': ['باز کردن {0}', '{0} bölümünü genişlet'],
  'Collapse {0}': ['بستن {0}', '{0} bölümünü daralt'],
  '{0} sections': ['بخش‌های {0}', '{0} bölümleri'],
  Sidebar: ['نوار کناری', 'Kenar çubuğu'],
  'Section options': ['گزینه‌های بخش', 'Bölüm seçenekleri'],
  '{0} menu': ['منوی {0}', '{0} menüsü'],
})
