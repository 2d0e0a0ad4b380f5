/** What a template can say of whoever gets a message, of who writes it, and what it is about. */
export const messageTemplateVariables = ['customer.name', 'workspace.name', 'agent.name', 'record.title'] as const
/** A campaign is about no record. */
export const campaignVariables = messageTemplateVariables.filter(variable => variable !== 'record.title')
export type MessageTemplateVariable = (typeof messageTemplateVariables)[number]

export const inBraces = (variable: MessageTemplateVariable) => `{{${variable}}}`

/** Puts in what is known. The rest stays for whoever sends the message to fill in. */
export const fillVariables = (body: string, values: { [Variable in MessageTemplateVariable]?: string | null }) =>
  messageTemplateVariables.reduce(
    (text, variable) => (values[variable] ? text.replaceAll(inBraces(variable), () => values[variable]!) : text),
    body,
  )

/** Nobody outside is to read braces. */
export const hasVariables = (body: string) =>
  messageTemplateVariables.some(variable => body.includes(inBraces(variable)))

/** The text with a variable at its end. */
export const addVariable = (body: string, variable: MessageTemplateVariable) =>
  `${body}${body && !/\s$/.test(body) ? ' ' : ''}${inBraces(variable)}`
