import { isRecord } from '#common/core/isRecord.ts'
import { type FormAnswers, isFormFieldAnswerEmpty, unwrapFormAnswer } from '#common/forms/answers.ts'
import { type FormElement, type FormSchema, formSchemaElements } from '#common/forms/schema.ts'
import { visibleFormFields } from '#common/forms/visibleFormFields.ts'

/** People pay in these alone. */
export const PAYABLE_CURRENCIES = ['TOMAN', 'IRR'] as const

/** How an amount that a form asks for stands. */
export interface FormPaymentRequest {
  status: 'OPEN' | 'PAID' | 'UNCONFIRMED' | 'RETURNING' | 'RETURNED' | 'ENDED'
  /** In Iranian rials. */
  amount: string
  /** As long as that stands. */
  paid_at?: string | null
  /** The number that the gateway has given it. */
  reference?: string | null
  /** Where it is paid. */
  checkout_url: string
  /** By which those find it who look after payments. */
  order_id?: string | null
}

/** In English, Persian and Turkish. */
export const paymentStatusLabels: Record<FormPaymentRequest['status'], [string, string, string]> = {
  OPEN: ['Not paid yet', 'هنوز پرداخت نشده', 'Henüz ödenmedi'],
  PAID: ['Paid', 'پرداخت‌شده', 'Ödendi'],
  UNCONFIRMED: ['Being checked at the gateway', 'در حال بررسی در درگاه', 'Ödeme sağlayıcısında kontrol ediliyor'],
  RETURNING: ['Refund requested', 'بازپرداخت درخواست شد', 'İade istendi'],
  RETURNED: ['Given back', 'برگردانده شد', 'Geri verildi'],
  ENDED: ['Ended without payment', 'بدون پرداخت پایان یافت', 'Ödenmeden sona erdi'],
}

const MOST_TO_PAY = 10 ** 12

/** A whole number of rials, if money is one that people can pay. */
function toRials(money: unknown) {
  const { amount, currency } = isRecord(money) ? money : {}
  if (typeof amount !== 'number' || !Number.isInteger(amount) || amount <= 0 || amount > MOST_TO_PAY) return
  if (currency === 'TOMAN') return `${amount}0`
  return currency === 'IRR' ? String(amount) : undefined
}

/** Whether people pay what they answer here. */
const isPaidField = ({ settings }: Pick<FormSchema, 'settings'>, { id, type }: Pick<FormElement, 'id' | 'type'>) =>
  type === 'MONEY' && settings.payment?.field === id

/** Whether the form says what people pay, if it asks for money. */
export const saysPrice = (schema: FormSchema) => {
  const { payment } = schema.settings
  if (!payment) return true
  if (payment.field === undefined) return !!toRials(payment)
  return formSchemaElements(schema).some(element => isPaidField(schema, element))
}

/** What somebody owes with these answers, in rials. Nothing: they owe nothing. `unpayable`: what they have answered there is no such amount. */
export function readDue(schema: FormSchema, answers: FormAnswers): { rials?: string; unpayable?: FormElement } {
  const { payment } = schema.settings
  if (!payment) return {}
  if (payment.field === undefined) return { rials: toRials(payment) }
  const field = visibleFormFields(schema, answers).find(element => isPaidField(schema, element))
  if (!field || isFormFieldAnswerEmpty(answers[field.id], field.type)) return {}
  const rials = toRials(unwrapFormAnswer(answers[field.id]))
  return rials ? { rials } : { unpayable: field }
}
