import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { createQuotePdf as Create } from '#common/crm/commercial/paper/functions.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import type { Changing } from '#server/core/feature.ts'
import { findFile } from '#server/core/files/files.ts'
import { storePdf } from '#server/core/files/storePdf.ts'
import type { Settings } from '#server/core/settings.ts'
import { taskClosed, templateGone } from '#server/crm/commercial/paper/errors.ts'
import { drawQuotation } from '#server/crm/commercial/readQuoteOutput.ts'
import { statusOfVersion } from '#server/crm/commercial/statusOfVersion.ts'
import { listOpenLinks } from '#server/crm/links/shared/openLinks.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

/** Prints a version with an approved template, and puts the file into a task that belongs to the quotation. */
export async function createQuotePdf(
  settings: Settings,
  input: InputOf<typeof Create>,
  c: Changing,
): Promise<RecordOf<'CrmQuotePdf'>> {
  const { record_id, version, template_id, template_version, language, task_id } = input
  const [template] = await c.list('CrmQuoteTemplate', { query: { id: template_id }, limit: 1 })
  if (!template?.current || template.archived || template.version !== template_version) throw templateGone()
  await checkTask(input, c)
  let drawn: Awaited<ReturnType<typeof drawQuotation>> | undefined
  const file = await storePdf(settings, c, async () => {
    drawn = await drawQuotation(settings, { record_id, version, language, template: template.current! }, c)
    return { html: drawn.html, name: `quotation-v${version}-${language}` }
  })
  const { stored, record } = drawn!
  const { title, total, currency } = stored.snapshot
  return c.change(async c => {
    await checkTask(input, c)
    const key = file.file_url.slice(-64)
    const { size = 0, sha256 = '' } = (await findFile(c.queries, key)) ?? {}
    const attachment = { id: `quotation-${key.slice(0, 16)}`, ...file, file_type: 'application/pdf', size, sha256 }
    await changeTask(c, task_id, ({ attachments = [] }) => ({ attachments: [...attachments, attachment] }))
    return c.asSystem.create('CrmQuotePdf', {
      ...file,
      task_id,
      record_id,
      version,
      template_name: template.name,
      template_version,
      language,
      status: statusOfVersion(stored, record),
      number: stored.registration?.number,
      title,
      total,
      currency,
    })
  })
}

/** One that is connected to the quotation, and takes files of this person. */
async function checkTask({ record_id, task_id }: InputOf<typeof Create>, c: Changing) {
  const links = await listOpenLinks({ record_id }, c)
  if (!links.some(({ link }) => link.source_entity === 'Task' && link.source_id === task_id)) throw taskClosed()
  const [task] = await c.list('Task', { query: { id: task_id }, limit: 1 })
  if (!task || !taskCapabilities(task, await standingOn(c, task_id)).canManageAttachments) throw taskClosed()
}
