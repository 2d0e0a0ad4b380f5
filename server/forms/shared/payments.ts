import type { RecordOf } from '#common/core/records.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import { type FormPaymentRequest, readDue } from '#common/forms/payments.ts'
import type { FormSchema } from '#common/forms/schema.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { textIn } from '#server/forms/workflow/copy.ts'
import { alreadyDone } from '#server/forms/workflow/errors.ts'
import { takeOpenResponse } from '#server/forms/workflow/readers.ts'
import { standIn } from '#server/forms/workflow/standIn.ts'
import { responseAddress, tell } from '#server/forms/workflow/tell.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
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
  /** Nobody is asked any more. Answers whether they have paid before. */
  withdraw: (c: Changing, response_id: string) => Promise<boolean>
  read: (c: Reading, response_id: string) => Promise<FormPaymentRequest | null>
  /** How those of many responses stand, by the response. */
  readStates: (
    c: Reading,
    responses: Pick<RecordOf<'FormResponse'>, 'id' | 'corrects'>[],
  ) => Promise<Map<string, Pick<FormPaymentRequest, 'status' | 'amount'>>>
}

let payments: FormPayments | undefined

/** The feature that takes money does so for forms too. It stands in its `offerToForms.ts`. */
export const offerFormPayments = (offered: FormPayments) => void (payments = offered)

export const askForPayment = async (c: Changing, due: Due) => payments?.ask(c, due)

/** Nobody pays for what was rejected. */
export const isRejected = async (response_id: string, c: Pick<Reading, 'list'>) =>
  (await c.list('FormApproval', { query: { response_id, status: 'REJECTED' }, limit: 1 })).length > 0

/** Under this whoever looks after a response hears that it was paid although it is rejected. */
const unwantedOf = (response_id: string) => `unwanted payment of ${response_id}`

/** The money is on its way back, or the response is decided about once more. */
export const settleUnwanted = (c: Changing, response_id: string) => settleForAll(c, [unwantedOf(response_id)])

/** Nobody is asked for money any more. If it was paid, whoever looks after the response decides what becomes of that. */
export async function withdrawPayment(
  c: Changing,
  { id: response_id, workspace_id, form_id, manager_email }: RecordOf<'FormResponse'>,
) {
  const inside = standIn(c, workspace_id!)
  if (!(await payments?.withdraw(inside, response_id))) return
  const { name: title } = await inside.asSystem.get('Form', form_id)
  await tell(inside, [manager_email], {
    type: 'FORM_PAYMENT',
    title,
    message: inEachLanguage(language => textIn(language)('This was rejected, but it is paid.')),
    url: responseAddress(response_id),
    group: unwantedOf(response_id),
    metadata: { form_id, response_id },
  })
}

/** Whoever looks after a response hears if something else was paid than it asks for by now. */
async function comparePaid(c: Changing, { response, label, amount }: Omit<Due, 'amount'> & { amount?: string }) {
  const { id: response_id, form_id, manager_email } = response
  const paid = await payments?.read(c, response_id)
  if (paid?.status !== 'PAID' || paid.amount === amount) return
  await tell(c, [manager_email], {
    type: 'FORM_PAYMENT',
    title: label,
    message: inEachLanguage(language => textIn(language)('This was paid before its price was changed.')),
    url: responseAddress(response_id),
    isOfForm: true,
    metadata: { form_id, response_id },
  })
}

/** Money has come. By now the response may be rejected, or ask for another amount. */
export async function takePayment(c: Changing, response: RecordOf<'FormResponse'>) {
  const inside = standIn(c, response.workspace_id!)
  if (await isRejected(response.id, inside.asSystem)) return withdrawPayment(c, response)
  const [{ name: label }, { schema_json }] = await Promise.all([
    inside.asSystem.get('Form', response.form_id),
    inside.asSystem.get('FormVersion', response.version_id),
  ])
  await comparePaid(inside, { response, label, amount: readDue(schema_json, response.submitted_data).rials })
}

/** People pay what stands in the response, also if somebody has put it right or filled it in since. */
export async function followPrice(
  c: Changing,
  response: RecordOf<'FormResponse'>,
  schema: FormSchema,
  answers: FormAnswers,
  { wasRejected = false } = {},
) {
  const { rials: before } = readDue(schema, response.submitted_data)
  const { rials: amount } = readDue(schema, answers)
  if ((amount === before && !wasRejected) || (await isRejected(response.id, c.asSystem))) return
  const { name: label } = await c.asSystem.get('Form', response.form_id)
  const address = await payments?.change(c, { response, label, before, amount })
  if (wasRejected) await settleUnwanted(c, response.id)
  await comparePaid(c, { response, label, amount })
  if (address) await tellPayer(c, response, label, address, 'It is known now what you have to pay.')
}

/** Under this whoever has sent a response is asked to pay for it. */
const questionOf = (response_id: string) => `payment of ${response_id}`

/** They have paid, on whatever way they came there, or need not any more. */
export const settlePayer = (c: Changing, response_id: string) => settleForAll(c, [questionOf(response_id)])

/** Leads whoever has sent a response to where they pay, if they have an account. */
const tellPayer = (
  c: Changing,
  { id: response_id, form_id, submitted_by }: RecordOf<'FormResponse'>,
  title: string,
  address: string,
  message: 'It is known now what you have to pay.' | 'You can pay this again.',
) =>
  tell(c, [submitted_by], {
    type: 'FORM_PAYMENT',
    title,
    message: inEachLanguage(language => textIn(language)(message)),
    url: new URL(address).pathname,
    group: questionOf(response_id),
    metadata: { form_id, response_id },
  })

/**
 * Nobody has paid in time: whoever looks after payments lets them pay by another link. Those who have sent the response without an account
 * get that from them.
 */
export async function askForPaymentAgain({ responseId }: { responseId: string }, c: Changing) {
  const response = await takeOpenResponse(c, responseId)
  const { form_id, version_id, submitted_data } = response
  const asked = await payments?.read(c, responseId)
  if (!payments || asked?.status !== 'ENDED') throw alreadyDone()
  if (!asked.order_id) throw forbidden()
  const [{ name: label }, { schema_json }] = await Promise.all([
    c.asSystem.get('Form', form_id),
    c.asSystem.get('FormVersion', version_id),
  ])
  const { rials: amount } = readDue(schema_json, submitted_data)
  if (!amount || (await isRejected(responseId, c.asSystem))) throw alreadyDone()
  const address = await payments.ask(c, { response, label, amount })
  await tellPayer(c, response, label, address, 'You can pay this again.')
  return {}
}

export const readPaymentRequest = async (c: Reading, response_id: string) =>
  (await payments?.read(c, response_id)) ?? null

export const readPaymentStates: FormPayments['readStates'] = async (c, responses) =>
  (await payments?.readStates(c, responses)) ?? new Map()
