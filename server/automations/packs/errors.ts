import { refusal } from '#server/core/errors.ts'

export const notAnExport = refusal(
  400,
  'AUTOMATION_IMPORT_UNREADABLE',
  'This is no export of automations. Please check the text and try again.',
)
export const wrongRule = refusal(
  400,
  'AUTOMATION_IMPORT_WRONG_RULE',
  'Nothing was imported, because the automation “{0}” is not complete.',
)
export const ruleIncomplete = refusal(
  400,
  'AUTOMATION_INCOMPLETE',
  'Nothing was changed, because the automation “{0}” is not complete.',
)
export const emptyPack = refusal(
  409,
  'AUTOMATION_PACK_EMPTY',
  'None of the automations of this pack are there any more.',
)
