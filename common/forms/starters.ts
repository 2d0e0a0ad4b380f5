import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { clampFieldWidth, createFormElement } from '#common/forms/formElements.ts'
import { newFormSchema } from '#common/forms/normalizeFormSchema.ts'
import type { FormFieldType, FormSchema } from '#common/forms/schema.ts'

type Texts = readonly [english: string, persian: string, turkish: string]
type Field = readonly [type: FormFieldType, label: Texts, options?: readonly Texts[]]

/** A form in all languages. */
export interface FormStarter {
  title: Texts
  fields: readonly Field[]
}

const fullName: Field = ['TEXT', ['Full name', 'نام کامل', 'Ad soyad']]
const email: Field = ['EMAIL', ['Email', 'ایمیل', 'E-posta']]
const levels: Texts[] = [
  ['Low', 'کم', 'Düşük'],
  ['Medium', 'متوسط', 'Orta'],
  ['High', 'زیاد', 'Yüksek'],
]
const urgent: Texts = ['Urgent', 'فوری', 'Acil']
const priority = (options: Texts[]): Field => ['DROPDOWN', ['Priority', 'اولویت', 'Öncelik'], options]

/** What a new form can begin with. */
export const formStarters = {
  custom: { title: ['New Form', 'فرم جدید', 'Yeni Form'], fields: [] },
  feedback: {
    title: ['Feedback Form', 'فرم بازخورد', 'Geri Bildirim Formu'],
    fields: [
      fullName,
      email,
      ['RATING', ['Rate your experience', 'تجربه خود را امتیاز دهید', 'Deneyiminizi değerlendirin']],
      ['TEXTAREA', ['Comments', 'توضیحات', 'Yorumlar']],
    ],
  },
  project_intake: {
    title: ['Project Intake', 'فرم درخواست پروژه', 'Proje Girişi'],
    fields: [
      ['TEXT', ['Project name', 'نام پروژه', 'Proje adı']],
      ['TEXTAREA', ['Project description', 'توضیحات پروژه', 'Proje açıklaması']],
      priority(levels),
      ['DATE', ['Requested deadline', 'مهلت موردنظر', 'Talep edilen son tarih']],
    ],
  },
  job_application: {
    title: ['Job Application', 'فرم استخدام', 'İş Başvurusu'],
    fields: [
      fullName,
      email,
      ['PHONE', ['Phone', 'تلفن', 'Telefon']],
      ['FILE', ['Resume', 'رزومه', 'Özgeçmiş']],
      ['TEXTAREA', ['Cover letter', 'متن معرفی', 'Önyazı']],
    ],
  },
  it_requests: {
    title: ['IT Request', 'فرم درخواست فناوری', 'BT Talebi'],
    fields: [
      [
        'DROPDOWN',
        ['Request type', 'نوع درخواست', 'Talep türü'],
        [
          ['Hardware', 'سخت‌افزار', 'Donanım'],
          ['Software', 'نرم‌افزار', 'Yazılım'],
          ['Network', 'شبکه', 'Ağ'],
          ['Other', 'سایر', 'Diğer'],
        ],
      ],
      priority([...levels, urgent]),
      ['TEXTAREA', ['Details', 'جزئیات', 'Detaylar']],
      ['PEOPLE', ['Requester', 'درخواست‌دهنده', 'Talep eden']],
    ],
  },
} satisfies Record<string, FormStarter>

/** What people find in a form that begins so. An unknown type begins empty. */
export function buildStarterSchema(templateType: string, language: Language): FormSchema {
  const starters: Record<string, FormStarter> = formStarters
  return writeForm((Object.hasOwn(starters, templateType) && starters[templateType]) || formStarters.custom, language)
}

/** The form in one language, ready to be changed. */
export function writeForm({ title, fields }: FormStarter, language: Language): FormSchema {
  const say = (texts: Texts) => pickLanguageText(language, ...texts)
  return newFormSchema(
    say(title),
    fields.map(([type, label, options], at) => {
      const element = createFormElement(type, say(label))
      return {
        ...element,
        ...(options && { options: options.map(say) }),
        width: clampFieldWidth(element.width),
        required: at === 0 && type !== 'SECTION',
      }
    }),
    language,
  )
}
