import type { RecordOf } from '#common/core/records.ts'

/** Of a response to a form: nobody knows any more who has sent it. */
export const withoutSender = ({ submitted_by, reader_emails = [] }: RecordOf<'FormResponse'>) => ({
  submitted_by: null,
  sender_name: '',
  reader_emails: reader_emails.filter(email => email !== submitted_by),
})
