import { someNames } from '#common/core/text/someNames.ts'
import type { FormSchema } from '#common/forms/schema.ts'
import type { Changing } from '#server/core/feature.ts'
import { textIn } from '#server/forms/workflow/copy.ts'
import { findNaming } from '#server/forms/workflow/queries.ts'
import { findStandIn } from '#server/forms/workflow/standIn.ts'
import { nameOf, tell } from '#server/forms/workflow/tell.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

export type Inside = <Result>(work: (c: Changing) => Promise<Result>) => Promise<Result>

/** Who approves an answer, and who fills in a field, in place of somebody. */
interface Successors {
  approver: string
  assignee: string
}

function rename({ pages, settings, ...schema }: FormSchema, gone: string, { approver, assignee }: Successors) {
  const { workflow } = settings
  const approvers = workflow?.approvers?.map(email => (email === gone ? approver : email))
  return {
    ...schema,
    pages: pages.map(page => ({
      ...page,
      elements: page.elements.map(element =>
        element.assigneeEmail === gone ? { ...element, assigneeEmail: assignee } : element,
      ),
    })),
    settings: { ...settings, ...(approvers && { workflow: { ...workflow, approvers: [...new Set(approvers)] } }) },
  }
}

/**
 * Forms that have named somebody as a colleague do so no more, once they have left or are a guest: others stand in, and whoever looks after
 * the form hears of it. From then on somebody may name the guest on purpose. `ids`: only these forms.
 */
export async function renameInForms(gone: string, inside: Inside, ids?: string[]) {
  const renamed = new Map<string, Map<string, string>>()
  for (const { kind, id, form_id } of await inside(c => findNaming(c.queries, c.caller.workspace, gone, ids)))
    await inside(async c => {
      const [form] = await c.asSystem.list('Form', { query: { id: form_id } })
      if (!form) return
      const assignee = await findStandIn(c, form.created_by)
      await c.asSystem.update(kind, id, async ({ schema_json }) => {
        const others = schema_json.settings.workflow?.approvers?.filter(email => email !== gone)
        const approver = await findStandIn(c, form.created_by, { others })
        return { schema_json: rename(schema_json, gone, { approver, assignee }) }
      })
      if (!form.is_archived) renamed.set(assignee, (renamed.get(assignee) ?? new Map()).set(form_id, form.name))
    })
  for (const [keeper, forms] of renamed)
    await inside(async c => {
      const who = await nameOf(c, gone)
      const names = someNames([...forms.values()])
      await tell(c, [keeper], {
        type: 'FORMS_HANDED_OVER',
        title: inEachLanguage(language => textIn(language)('Forms no longer ask {0}', who)),
        message: inEachLanguage(language => textIn(language)('Choose somebody else for them: {0}', names)),
        url: forms.size > 1 ? '/Forms' : `/FormBuilder?formId=${[...forms.keys()][0]}`,
        metadata: {},
      })
    })
}
