import { isRecord } from '#common/core/isRecord.ts'
import type { Language } from '#common/core/text/language.ts'
import { textIn } from '#common/forms/copy.ts'
import {
  clampFieldWidth,
  createFormElement,
  defaultFieldWidth,
  localizedSchemaText,
  resolveFieldAlignment,
  SAMPLE_FORM_LOGO,
} from '#common/forms/formElements.ts'
import {
  FORM_FIELD_TYPES,
  type FormElement,
  type FormFieldType,
  type FormPage,
  type FormSchema,
} from '#common/forms/schema.ts'

type Fields = Record<string, unknown>
const recordOf = (value: unknown): Fields => (isRecord(value) ? value : {})

/** These hold another language, or something under an older name: what they say goes to the plain key. */
const foldedKeys = new Set([
  ...['title', 'description', 'submitButtonText', 'label', 'placeholder', 'helpText'].flatMap(key => [
    `${key}_en`,
    `${key}_fa`,
  ]),
  'textAlign',
  'align',
  'direction',
  'logo_url',
  'calendarMode',
  'calendar',
])
const withoutFolded = (from: Fields) => Object.fromEntries(Object.entries(from).filter(([key]) => !foldedKeys.has(key)))

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

export function newFormSchema(title: string, elements: FormElement[], language: Language): FormSchema {
  const t = textIn(language)
  const alignment = resolveFieldAlignment({}, language)
  return {
    title,
    description: '',
    layout: { columns: 4 },
    pages: [
      {
        id: 'page_1',
        title: t('Main Page'),
        elements: [createFormElement('TITLE', title), ...elements].map(element => ({ ...element, alignment })),
      },
    ],
    settings: { submitButtonText: t('Submit'), allowPublic: false, requireLogin: false, allowFileUploads: true },
  }
}

/** Whatever was stored, imported or written by a model, in the one shape that the builder and the server know. */
export function normalizeFormSchema(schema: unknown, language: Language): FormSchema {
  const t = textIn(language)
  const blank = newFormSchema(t('New Form'), [], language)
  if (!isRecord(schema)) return blank
  const settings = recordOf(schema.settings)
  const { logoDataUrl, ...ownSettings } = withoutFolded(settings)
  const logo = textOf(logoDataUrl)
  const pages = Array.isArray(schema.pages) ? schema.pages : []
  const page = isRecord(pages[0]) ? pages[0] : { ...blank.pages[0], elements: [] }
  const stored = Array.isArray(page.elements) ? page.elements.filter(isRecord) : []

  const title = localizedSchemaText(schema, 'title', language, t('New Form'))
  const isMissing = (type: FormFieldType) => !stored.some(element => element.type === type)
  const added = (type: FormFieldType, label: string) => ({
    ...createFormElement(type, label),
    alignment: undefined,
  })
  const elements: Fields[] = [
    ...(isMissing('TITLE') ? [added('TITLE', title)] : []),
    ...(logo && isMissing('LOGO') ? [{ ...added('LOGO', t('Logo')), logoDataUrl: logo, logoSource: undefined }] : []),
    ...stored,
  ]
  const ids = new Set<unknown>()
  return {
    ...blank,
    ...withoutFolded(schema),
    title,
    description: localizedSchemaText(schema, 'description', language),
    layout: { ...recordOf(schema.layout), columns: 4 },
    pages: [
      {
        ...blank.pages[0],
        ...page,
        elements: elements.map(each => normalizeElement(each, language, logo, ids)),
      } as FormPage,
    ],
    settings: {
      ...blank.settings,
      ...ownSettings,
      submitButtonText: localizedSchemaText(settings, 'submitButtonText', language, t('Submit')),
    },
  }
}

/** `ids`: those that stand before it. Answers are kept by them, so no two elements may have the same. */
function normalizeElement(element: Fields, language: Language, formLogo: string, ids: Set<unknown>): FormElement {
  const type = FORM_FIELD_TYPES.find(each => each === textOf(element.type).toUpperCase()) ?? 'TEXT'
  const id = textOf(element.id) && !ids.has(element.id) ? textOf(element.id) : createFormElement(type, '').id
  ids.add(id)
  return {
    ...withoutFolded(element),
    id,
    type,
    label: localizedSchemaText(element, 'label', language, type),
    required: element.required === true,
    placeholder: localizedSchemaText(element, 'placeholder', language),
    helpText: localizedSchemaText(element, 'helpText', language),
    alignment: resolveFieldAlignment(element, language),
    options: Array.isArray(element.options) ? element.options.filter(each => typeof each === 'string') : [],
    width: clampFieldWidth(Number(element.width) || defaultFieldWidth(type)),
    ...(type === 'LOGO' && normalizeLogo(element, formLogo)),
  }
}

function normalizeLogo({ logoDataUrl, logo_url, logoSource }: Fields, formLogo: string) {
  const source = logoSource as FormElement['logoSource']
  if (logoDataUrl === '' && source === '') return { logoDataUrl, logoSource: source } // somebody has removed it
  const image = textOf(logoDataUrl) || textOf(logo_url) || formLogo || SAMPLE_FORM_LOGO
  return { logoDataUrl: image, logoSource: source || (image === SAMPLE_FORM_LOGO ? 'sample' : 'custom') }
}

/** What a form is called: its first TITLE says so. */
export function formTitleOf(schema: FormSchema, language: Language) {
  const title = schema.pages[0]?.elements.find(({ type }) => type === 'TITLE')
  return title ? localizedSchemaText(title, 'label', language) : localizedSchemaText(schema, 'title', language)
}
