import { createText } from '#common/core/text/createText.ts'
import type { Language } from '#common/core/text/language.ts'
import type { ResponseCorrespondence } from '#common/forms/records.ts'

export type LetterField = Exclude<keyof ResponseCorrespondence, 'kind'>

const textIn = createText({
  'Archive code': ['کد بایگانی', 'Arşiv kodu'],
  Classification: ['طبقه‌بندی', 'Gizlilik derecesi'],
  Confidential: ['محرمانه', 'Gizli'],
  Direction: ['جهت نامه', 'Yön'],
  'Document date': ['تاریخ نامه', 'Belge tarihi'],
  'Follow-up': ['پیرو', 'Devamı'],
  Immediate: ['آنی', 'Çok acil'],
  'In reply to': ['عطف', 'Yanıt olarak'],
  Incoming: ['وارده', 'Gelen', 'of a letter'],
  Internal: ['داخلی', 'İç'],
  None: ['بدون ارتباط', 'Yok', 'how a letter relates to others'],
  Normal: ['عادی', 'Normal', 'of a letter'],
  Outgoing: ['صادره', 'Giden'],
  Priority: ['فوریت', 'Öncelik', 'of a letter'],
  Recipient: ['گیرنده', 'Alıcı'],
  Related: ['مرتبط', 'İlgili'],
  'Related letter number': ['شماره نامه مرتبط', 'İlgili mektup numarası'],
  Relationship: ['ارتباط', 'İlişki'],
  Secret: ['سری', 'Çok gizli'],
  Sender: ['فرستنده', 'Gönderen'],
  'Sender reference': ['شماره نامه فرستنده', 'Gönderenin numarası'],
  Subject: ['موضوع', 'Konu'],
  Urgent: ['فوری', 'Acil'],
})

/** What people call the details of a letter, and their values. */
export function letterWords(language: Language) {
  const t = textIn(language)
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
