import { letterDirection } from '#common/core/text/letterDirection.ts'

/** What a template can say of whoever gets a message, of who writes it, and what it is about. */
export const messageTemplateVariables = ['customer.name', 'workspace.name', 'agent.name', 'record.title'] as const
/** A campaign is about no record. */
export const campaignVariables = messageTemplateVariables.filter(variable => variable !== 'record.title')
export type MessageTemplateVariable = (typeof messageTemplateVariables)[number]

export const inBraces = (variable: MessageTemplateVariable) => `{{${variable}}}`

const pattern = /\{\{\s*([\w.]+)\s*\}\}/g
const findVariable = (name: string) => messageTemplateVariables.find(variable => variable === name)

/** Puts in what is known. The rest stays for whoever sends the message to fill in. */
export const fillVariables = (body: string, values: { [Variable in MessageTemplateVariable]?: string | null }) =>
  body.replace(pattern, (whole, name: string) => values[findVariable(name)!] || whole)

const namesIn = (body: string) => [...body.matchAll(pattern)].map(([, name = '']) => name)

/** What a text names as if it was a variable. Nothing would be put in there. */
export const unknownVariables = (body: string) => namesIn(body).filter(name => !findVariable(name))

/** Whether a text names the record that it is about: none for campaigns. */
export const isAboutRecord = (body: string) => namesIn(body).includes('record.title')

const areas = messageTemplateVariables.map(variable => variable.slice(0, variable.indexOf('.') + 1))

/** Nobody outside is to read braces, such as those of variables that only rules know. What else stands in some may be meant so. */
export const hasVariables = (body: string) => namesIn(body).some(name => areas.some(area => name.startsWith(area)))

const link = /https?:\/\/\S+/g

/** Which way a template runs: as what somebody has written does, and not as a name or a link before it. */
export const templateDirection = (body = '') => letterDirection(body.replace(pattern, ' ').replace(link, ' '))

/** The text with a variable at its end. */
export const addVariable = (body: string, variable: MessageTemplateVariable) =>
  `${body}${body && !/\s$/.test(body) ? ' ' : ''}${inBraces(variable)}`
