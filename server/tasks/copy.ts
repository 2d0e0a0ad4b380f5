import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} gave you a task': ['{0} تسکی به شما سپرد', '{0} size bir görev verdi'],
})
