import { unknownVariables } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import { variableUnknown } from '#server/crm/messaging/errors.ts'

/** Refuses texts in which customers would read the braces of something that nobody puts in. */
export function checkVariables(...texts: (string | undefined)[]) {
  const unknown = texts.flatMap(text => unknownVariables(text ?? ''))
  if (unknown.length) throw variableUnknown(unknown.join(', '))
}
