import { textIn } from '#common/automations/process/copy.ts'
import type { ProcessField, ProcessPlan } from '#common/automations/process/processPlan.ts'
import type { Language } from '#common/core/text/language.ts'
import type { FormFieldType } from '#common/forms/schema.ts'

/** A field that most such processes have, and this one lacks. */
export interface ProcessReviewSuggestion {
  id: string
  reason: string
  /** The step whose form gets it, or -1 for the first form. */
  index: number
  /** What that form is called. */
  target: string
  field: ProcessField
}

type Texts = Parameters<ReturnType<typeof textIn>>[0]
interface Entry {
  id: string
  type: FormFieldType
  label: Texts
  reason: Texts
  /** A field that is there already under another name. */
  there: RegExp
  /** The form to which it belongs. */
  target?: RegExp
  isOfPurchases?: true
}

const purchase = /purchas|\bbuy|\border(?!s\b)|خرید|سفارش|satın|satin\s?al/iu

const catalogue: readonly Entry[] = [
  {
    id: 'reason',
    type: 'TEXTAREA',
    label: 'Reason',
    reason: 'Whoever approves wants to know why.',
    there: /reason|why|detail|دلیل|چرا|شرح|neden|gerekçe|ayrıntı/iu,
  },
  {
    id: 'deadline',
    type: 'DATE',
    label: 'Needed by',
    reason: 'Without a day, nobody knows what comes first.',
    there: /date|day|until|deadline|\bby\b|تاریخ|مهلت|روز|tarih|gün|kadar/iu,
  },
  {
    id: 'supplier',
    type: 'TEXT',
    label: 'Supplier',
    reason: 'Whoever orders has to know where.',
    there: /supplier|vendor|shop|فروشنده|تأمین|تامین|satıcı|tedarik/iu,
    target: /offer|purchas|خرید|پیش‌فاکتور|teklif|satın/iu,
    isOfPurchases: true,
  },
  {
    id: 'offer',
    type: 'FILE',
    label: 'Offer or picture',
    reason: 'An offer shows what it costs.',
    there: /offer|quote|file|picture|فاکتور|فایل|تصویر|teklif|dosya|resim/iu,
    target: /offer|پیش‌فاکتور|teklif/iu,
    isOfPurchases: true,
  },
]

/** What a plan could still ask for. */
export function reviewPlan(plan: ProcessPlan, description: string, language: Language): ProcessReviewSuggestion[] {
  const t = textIn(language)
  const forms = [
    { index: -1, title: plan.formTitle ?? plan.title, fields: plan.fields },
    ...plan.steps.flatMap(({ kind, formTitle, label, fields = [] }, index) =>
      kind === 'form' ? [{ index, title: formTitle ?? label, fields }] : [],
    ),
  ]
  const isPurchase = purchase.test([description, plan.title, ...forms.map(({ title }) => title)].join(' '))
  const fields = forms.flatMap(form => form.fields)
  return catalogue.flatMap(({ id, type, label, reason, there, target, isOfPurchases }) => {
    const fieldId = `process_review_${id}`
    if ((isOfPurchases && !isPurchase) || fields.some(field => field.id === fieldId || there.test(field.label)))
      return []
    const form = forms.find(({ title }) => target?.test(title)) ?? forms[0]!
    const field: ProcessField = {
      id: fieldId,
      type,
      label: t(label),
      required: false,
      width: type === 'PEOPLE' ? 2 : 4,
    }
    return [{ id, reason: t(reason), index: form.index, target: form.title, field }]
  })
}

/** The plan with a field more in one of its forms. */
export function withSuggestion(plan: ProcessPlan, { index, field }: ProcessReviewSuggestion): ProcessPlan {
  if (index < 0) return { ...plan, fields: [...plan.fields, field] }
  const step = plan.steps[index]!
  return { ...plan, steps: plan.steps.with(index, { ...step, fields: [...(step.fields ?? []), field] }) }
}
