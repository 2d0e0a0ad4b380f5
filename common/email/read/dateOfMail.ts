const LONGEST_DATE = 64

/** Senders write what they like into a date. */
export const readMailDate = (text: string | null | undefined) =>
  text && text.length <= LONGEST_DATE && !Number.isNaN(Date.parse(text)) ? text : null

interface Dated {
  parsed: { date?: string | null }
  created_date: string
}

/** When a mail that was received says that it was written, or else when it arrived. */
export const dateOfMail = ({ parsed, created_date }: Dated) => readMailDate(parsed.date) ?? created_date
