import { downloadBlob } from '#client/core/files/downloads.ts'
import type { useText } from '#client/forms/responses/copy.ts'
import { getFormAnswers } from '#client/forms/responses/data.ts'
import { sayStanding } from '#client/forms/responses/sayStanding.ts'
import { writeWorkbook } from '#client/forms/responses/writeWorkbook.ts'
import type { Language } from '#common/core/text/language.ts'
import { formAnswerCellValue } from '#common/forms/output/formAnswerCellValue.ts'
import type { AnsweredField, AnsweredResponse, ResponseSearch } from '#common/forms/output/functions.ts'
import { issuedNumber } from '#common/office/registration.ts'

interface AnsweredForm {
  name: string
  /** Those of the newest version first, then what only older ones have. */
  fields: Map<string, AnsweredField>
  responses: AnsweredResponse[]
}

async function readForms(wanted: ResponseSearch) {
  const forms = new Map<string, AnsweredForm>()
  const versions = new Set<string>()
  let cursor: string | undefined
  do {
    const page = await getFormAnswers({ ...wanted, cursor, __fresh: true })
    for (const response of page.items) {
      const { form_id, form_name: name, version_id } = response
      const form: AnsweredForm = forms.get(form_id) ?? { name, fields: new Map(), responses: [] }
      forms.set(form_id, form)
      form.responses.push(response)
      if (versions.has(version_id)) continue
      versions.add(version_id)
      for (const field of page.fields[version_id] ?? [])
        if (!form.fields.has(field.id)) form.fields.set(field.id, field)
    }
    cursor = page.cursor
  } while (cursor)
  for (const { fields, responses } of forms.values())
    for (const { submitted_data } of responses)
      for (const id of Object.keys(submitted_data)) if (!fields.has(id)) fields.set(id, { id, type: 'TEXT', label: id }) // no version knows it any more
  return [...forms.values()]
}

function numbersBeside({ registration_refs, submitted_data }: AnsweredResponse) {
  const shown = Object.values(submitted_data).map(answer => issuedNumber(answer)?.number)
  return registration_refs.flatMap(({ number }) => (shown.includes(number) ? [] : number)).join(' · ')
}

/** Saves all responses that somebody may read, or some of them: a sheet for each form. */
export async function downloadFormResponsesWorkbook(
  wanted: ResponseSearch,
  t: ReturnType<typeof useText>,
  language: Language,
) {
  const forms = await readForms(wanted)
  if (!forms.length) throw new Error(t('There are no responses to export.'))
  const sheets = forms.map(({ name, fields, responses }) => {
    const counts = new Map<string, number>()
    const titles = [t('Response ID'), t('Submitted at'), t('Submitted by'), ...[...fields.values()].map(f => f.label)]
    const facts = [
      { title: t('Approval'), say: (response: AnsweredResponse) => sayStanding(response, t, language).decision },
      { title: t('Payment'), say: (response: AnsweredResponse) => sayStanding(response, t, language).payment },
      // What the answers say may have changed since.
      { title: t('Amount paid, IRR'), say: ({ paid }: AnsweredResponse) => (paid ? Number(paid) : '') },
      // Those that no field of the form shows.
      { title: t('Official references'), say: numbersBeside },
    ].filter(({ say }) => responses.some(say))
    titles.push(...facts.map(({ title }) => title))
    const columns = titles.map(title => {
      const count = (counts.get(title) ?? 0) + 1
      counts.set(title, count)
      return { title: count > 1 ? `${title} (${count})` : title }
    })
    const kinds = [...fields.values()]
    return {
      title: name,
      columns: columns.map((column, index) => ({ ...column, isDay: kinds[index - 3]?.type === 'DATE' })),
      *rows() {
        for (const response of responses) {
          const { id, created_date, submitted_by, submitted_data } = response
          yield [
            id,
            new Date(created_date),
            submitted_by ?? t('Anonymous respondent'),
            ...kinds.map(field => formAnswerCellValue(submitted_data[field.id], field, language)),
            ...facts.map(({ say }) => say(response)),
          ]
        }
      },
    }
  })
  const title = sheets.length === 1 ? sheets[0]!.title : t('Form responses')
  const words = title.split(/[<>:"/\\|?*\s\p{Cc}-]+/u).filter(Boolean)
  const fileName = `${words.join('-') || 'form-responses'}-${new Date().toISOString().slice(0, 10)}.xlsx`
  await downloadBlob(await writeWorkbook(sheets, t('Responses'), language === 'fa'), fileName)
  return { fileName, responseCount: forms.reduce((sum, { responses }) => sum + responses.length, 0) }
}
