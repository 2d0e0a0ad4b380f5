import type { RecordOf } from '#common/core/records.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import { type FormPaymentRequest, readDue } from '#common/forms/payments.ts'
import type { FormSchema } from '#common/forms/schema.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { textIn } from '#server/forms/workflow/copy.ts'
import { tell } from '#server/forms/workflow/tell.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

interface Due {
  response: RecordOf<'FormResponse'>
  /** What it is for, as people read it where they pay. */
  label: string
  /** In rials. */
  amount: string
}

export interface FormPayments {
  /** Asks whoever has sent a response for money, and answers where they pay. */
  ask: (c: Changing, due: Due) => Promise<string>
  /**
   * Asks for another amount than before, if that was not paid. Without an amount nothing is owed, or was. Answers where people pay if they
   * were not asked before.
   */
  change: (c: Changing, due: Omit<Due, 'amount'> & { before?: string; amount?: string }) => Promise<string | undefined>
  read: (c: Reading, response_id: string) => Promise<FormPaymentRequest | null>
}

let payments: FormPayments | undefined

/** The feature that takes money does so for forms too. It stands in its `offerToForms.ts`. */
export const offerFormPayments = (offered: FormPayments) => void (payments = offered)

export const askForPayment = async (c: Changing, due: Due) => payments?.ask(c, due)

/** People pay what stands in the response, also if somebody has put it right or filled it in since. */
export async function followPrice(
  c: Changing,
  response: RecordOf<'FormResponse'>,
  schema: FormSchema,
  answers: FormAnswers,
) {
  const { rials: before } = readDue(schema, response.submitted_data)
  const { rials: amount } = readDue(schema, answers)
  if (amount === before) return
  const { name: label } = await c.asSystem.get('Form', response.form_id)
  const address = await payments?.change(c, { response, label, before, amount })
  if (address)
    await tell(c, [response.submitted_by], {
      type: 'FORM_PAYMENT',
      title: label,
      message: inEachLanguage(language => textIn(language)('It is known now what you have to pay.')),
      url: new URL(address).pathname,
      metadata: { form_id: response.form_id, response_id: response.id },
    })
}

export const readPaymentRequest = async (c: Reading, response_id: string) =>
  (await payments?.read(c, response_id)) ?? null
