import { resolve } from 'node:path'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { generateFormResponseOutput as Generate } from '#common/forms/output/functions.ts'
import { findPeople, readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { storePdf } from '#server/core/files/storePdf.ts'
import type { Settings } from '#server/core/settings.ts'
import { responsePage } from '#server/forms/output/responsePage.ts'
import { withLogos } from '#server/forms/output/withLogos.ts'
import { getFormResponse } from '#server/forms/workflow/getFormResponse.ts'

export const servePrinting =
  (settings: Settings) =>
  (input: InputOf<typeof Generate>, c: Changing): Promise<AnswerOf<typeof Generate>> =>
    storePdf(settings, c, async () => {
      const [details, reader] = await Promise.all([getFormResponse(input, c), readAccount(c.queries, c.caller.account)])
      const { response, form, approvals } = details
      const known = [response.submitted_by, ...approvals.map(({ reviewer_email }) => reviewer_email)]
      const people = await findPeople(c.queries, known.filter(email => !!email) as string[])
      const { version } = details
      const schema_json = await withLogos(version.schema_json, c.queries, resolve(settings.DATA_DIR, 'files'))
      const html = responsePage(
        { ...details, version: { ...version, schema_json } },
        {
          language: reader.language_preference ?? 'en',
          timeZone: timeZoneOf(reader) ?? undefined,
          nameOf: email => people.find(person => person.email === email)?.full_name || email,
        },
      )
      const number = response.registration_refs?.[0]?.number
      return { html, name: [response.correspondence?.subject || form.name, number].filter(Boolean).join(' ') }
    })
