import type { listProcesses as declared } from '#common/automations/process/functions.ts'
import { processFormIds } from '#common/automations/process/processForms.ts'
import type { AnswerOf } from '#common/core/functions.ts'
import { managesRules } from '#server/automations/rules/saveRule.ts'
import type { Reading } from '#server/core/feature.ts'

const MOST = 1000

/** Those whose first form the caller can fill in, and their own. */
export async function listProcesses(_: object, c: Reading): Promise<AnswerOf<typeof declared>> {
  const rules = await c.asSystem.list('AutomationRule', {
    where: [{ field: 'process_form_id', texts: [''], isNot: true }],
    sort: '-updated_date',
    limit: MOST,
  })
  const ids = [...new Set(rules.flatMap(processFormIds))]
  const forms = new Map(
    (ids.length ? await c.list('Form', { query: { id: ids }, limit: ids.length }) : []).map(form => [form.id, form]),
  )
  const items = rules.map(rule => ({
    rule,
    forms: processFormIds(rule).flatMap(id => forms.get(id) ?? []),
    canApprove: managesRules(c.caller) && rule.approval_status === 'PENDING',
    canEdit: managesRules(c.caller) || rule.owner_email === c.caller.email,
  }))
  const shown = items.filter(({ rule, canEdit }) => {
    const isOpen = rule.approval_status === 'APPROVED' && rule.is_active
    const form = forms.get(rule.process_form_id!)
    return canEdit || (isOpen && form?.status === 'PUBLISHED' && !form.is_archived)
  })
  const unseen = shown.flatMap(({ rule }) => (forms.has(rule.process_form_id!) ? [] : rule.process_form_id!))
  const query = { id: unseen, status: 'PUBLISHED' } as const
  const ofOthers = unseen.length ? await c.asSystem.list('Form', { query, projection: 'row', limit: MOST }) : []
  return {
    items: shown.map(item => ({
      ...item,
      isForOthers: ofOthers.some(({ id, is_archived }) => id === item.rule.process_form_id && !is_archived),
    })),
  }
}
