import { resolve } from 'node:path'
import { Readable } from 'node:stream'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { generateFormResponseOutput as Generate } from '#common/forms/output/functions.ts'
import { findPeople, readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { storeFile } from '#server/core/files/files.ts'
import { receiveFile } from '#server/core/files/receiveFile.ts'
import { allowanceOf, requireAllowance, requireSpace } from '#server/core/files/room.ts'
import { fewForEach } from '#server/core/jobs/fewAtOnce.ts'
import { printPdf } from '#server/core/outside/browser.ts'
import type { Settings } from '#server/core/settings.ts'
import { responsePage } from '#server/forms/output/responsePage.ts'
import { withLogos } from '#server/forms/output/withLogos.ts'
import { getFormResponse } from '#server/forms/workflow/getFormResponse.ts'

/** Whoever wants a hundred at once keeps nobody else's waiting. */
const inTurn = fewForEach(1)

export const servePrinting =
  (settings: Settings) =>
  (input: InputOf<typeof Generate>, c: Changing): Promise<AnswerOf<typeof Generate>> =>
    inTurn(c.caller.account, async () => {
      const { account } = c.caller
      const folder = resolve(settings.DATA_DIR, 'files')
      await Promise.all([requireSpace(folder, 0), requireAllowance(c.queries, allowanceOf(settings), account)])
      const [details, reader] = await Promise.all([getFormResponse(input, c), readAccount(c.queries, account)])
      const { response, form, approvals } = details
      const known = [response.submitted_by, ...approvals.map(({ reviewer_email }) => reviewer_email)]
      const people = await findPeople(c.queries, known.filter(email => !!email) as string[])
      const { version } = details
      const schema_json = await withLogos(version.schema_json, c.queries, folder)
      const page = responsePage(
        { ...details, version: { ...version, schema_json } },
        {
          language: reader.language_preference ?? 'en',
          timeZone: timeZoneOf(reader) ?? undefined,
          nameOf: email => people.find(person => person.email === email)?.full_name || email,
        },
      )
      const sent = Readable.from([await printPdf(settings, page)])
      const file = await receiveFile(folder, sent, 'application/pdf', settings.MAX_FILE_MB)
      const number = response.registration_refs?.[0]?.number
      const name = `${[response.correspondence?.subject || form.name, number].filter(Boolean).join(' ')}.pdf`
      await c.change(({ queries }) => storeFile(queries, { ...file, account, name, isOpen: false }))
      return { file_url: `/api/uploads/platform/${file.key}`, file_name: name }
    })
