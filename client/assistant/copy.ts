import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Ask Orlek': ['گفتگو با اورلک', 'Orlek’e sor'],
})
