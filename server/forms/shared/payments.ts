import type { RecordOf } from '#common/core/records.ts'
import type { FormPaymentRequest } from '#common/forms/payments.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

interface Due {
  response: RecordOf<'FormResponse'>
  /** What it is for, as people read it where they pay. */
  label: string
  /** In rials. */
  amount: string
}

interface FormPayments {
  /** Asks whoever has sent a response for money, and answers where they pay. */
  ask: (c: Changing, due: Due) => Promise<string>
  read: (c: Reading, response_id: string) => Promise<FormPaymentRequest | null>
}

let payments: FormPayments | undefined

/** The feature that takes money does so for forms too. It stands in its `offerToForms.ts`. */
export const offerFormPayments = (offered: FormPayments) => void (payments = offered)

export const askForPayment = async (c: Changing, due: Due) => payments?.ask(c, due)
export const readPaymentRequest = async (c: Reading, response_id: string) =>
  (await payments?.read(c, response_id)) ?? null
