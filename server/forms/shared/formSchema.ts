import { z } from 'zod'
import { PAYABLE_CURRENCIES } from '#common/forms/payments.ts'
import { CONDITION_OPERATORS, FORM_FIELD_TYPES, type FormSchema } from '#common/forms/schema.ts'

const short = z.string().max(500)
const text = z.string().max(10_000)

/** A picture from the device, made small there, or one that lies somewhere. */
const picture = z
  .string()
  .max(400_000)
  .regex(/^($|data:image\/(png|jpeg|webp|gif);|https:\/\/|\/[^/])/)

const element = z.looseObject({
  id: z.string().min(1).max(100),
  type: z.enum(FORM_FIELD_TYPES),
  label: text,
  required: z.boolean().optional(),
  placeholder: text.optional(),
  helpText: text.optional(),
  alignment: z.enum(['left', 'center', 'right']).optional(),
  options: z.array(short).optional(),
  width: z.int().min(1).max(4).optional(),
  logoDataUrl: picture.optional(),
  logoSource: z.enum(['sample', 'workspace', 'upload', 'custom', '']).optional(),
  rangeMode: z.enum(['date', 'number', 'time']).optional(),
  timezone: short.optional(),
  assigneeEmail: short.optional(),
  assigned_internally: z.boolean().optional(),
})

const rule = z.object({
  targetFieldId: short,
  sourceFieldId: short,
  operator: z.enum(CONDITION_OPERATORS).optional(),
  value: short.optional(),
  currency: short.optional(),
  action: z.enum(['show', 'hide']).optional(),
})

/** As `normalizeFormSchema` leaves it. */
export const formSchema: z.ZodType<FormSchema> = z.looseObject({
  title: short,
  description: text.optional(),
  language: z.enum(['en', 'fa', 'tr']).optional(),
  layout: z.looseObject({ columns: z.int().optional(), direction: z.enum(['rtl', 'ltr']).optional() }).optional(),
  pages: z
    .array(z.looseObject({ id: short, title: short, elements: z.array(element) }))
    .min(1)
    .refine(
      pages => {
        const ids = pages.flatMap(({ elements }) => elements.map(({ id }) => id))
        return new Set(ids).size === ids.length
      },
      { error: 'Two elements have the same id.' },
    )
    .refine(
      // Each of them gives somebody work whenever a visitor sends the form.
      pages => pages.flatMap(({ elements }) => elements.filter(each => each.assigneeEmail)).length <= 100,
      { error: 'Colleagues can fill in up to 100 fields of a form.' },
    ),
  settings: z.looseObject({
    submitButtonText: short.optional(),
    allowPublic: z.boolean().optional(),
    requireLogin: z.boolean().optional(),
    allowFileUploads: z.boolean().optional(),
    automationAmountField: short.optional(),
    workflow: z
      .looseObject({
        conditionalRules: z.array(rule).max(500).optional(),
        approvers: z.array(short).max(100).optional(),
      })
      .optional(),
    payment: z
      .object({
        amount: z.number().nullish(),
        currency: z.enum(PAYABLE_CURRENCIES).optional(),
        field: short.optional(),
      })
      .optional(),
  }),
})

/** What a test fills in. */
export const sampleSchema: FormSchema = {
  title: 'Feedback',
  pages: [{ id: 'page_1', title: 'Main Page', elements: [{ id: 'name', type: 'TEXT', label: 'Full name' }] }],
  settings: {},
}
