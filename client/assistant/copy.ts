import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({})
