import { useText } from '#client/forms/workflow/copy.ts'
import type { ResponseCorrespondence } from '#common/forms/records.ts'

export type LetterField = Exclude<keyof ResponseCorrespondence, 'kind'>

/** What people call the details of a letter, and their values. */
export function useLetterWords() {
  const t = useText()
  const fields: [field: LetterField, label: string][] = [
    ['subject', t('Subject')],
    ['direction', t('Direction')],
    ['sender', t('Sender')],
    ['recipient', t('Recipient')],
    ['document_date', t('Document date')],
    ['external_reference', t('Sender reference')],
    ['priority', t('Priority')],
    ['classification', t('Classification')],
    ['relation', t('Relationship')],
    ['related_reference', t('Related letter number')],
    ['archive_code', t('Archive code')],
  ]
  const codes: Record<string, string> = {
    INCOMING: t('Incoming'),
    OUTGOING: t('Outgoing'),
    INTERNAL: t('Internal'),
    NORMAL: t('Normal'),
    URGENT: t('Urgent'),
    IMMEDIATE: t('Immediate'),
    CONFIDENTIAL: t('Confidential'),
    SECRET: t('Secret'),
    REPLY: t('In reply to'),
    FOLLOW_UP: t('Follow-up'),
    RELATED: t('Related'),
    NONE: t('None'),
  }
  return { fields, say: (value: string) => codes[value] ?? value }
}
