import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '{0}: complete': ['{0}: تکمیل‌شده', '{0}: tamamlandı'],
  '{0}: {1}%': ['{0}: {1}٪', '{0}: %{1}'],
})
