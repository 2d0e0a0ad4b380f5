import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '{0} logo': ['لوگوی {0}', '{0} logosu'],
})
