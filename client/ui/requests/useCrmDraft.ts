import { useSyncExternalStore } from 'react'
import { crmDrafts, draftKey } from '#client/ui/requests/crmDrafts.ts'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { isSame } from '#common/core/isSame.ts'
import type { RequestFamily } from '#common/core/requests.ts'

/**
 * Holds what somebody types into a form until the server has it. `saved` is what the fields hold without that, such as
 * the record as it is now: what others change meanwhile shows in all fields that the person has left alone.
 *
 *     const draft = useCrmDraft('CRM_RECORD', { title: record.title, amount: record.amount }, record.id)
 *     <FormDialog request={draft.request} save={() => draft.request.send(saveRecord, { id, ...draft.changes }, draft.fields.title)} …>
 *       <Input value={draft.fields.title} onChange={event => draft.update('title', event.target.value)} />
 *
 * On a page, a `DraftFooter` ends the form. What was typed is still there when it is opened again; `discard` gives it up.
 * `begun`: with what the form of something new was opened, such as its customer. For another one it begins anew.
 */
export function useCrmDraft<Fields extends object>(family: RequestFamily, saved: Fields, subject = '', begun?: object) {
  const key = draftKey(family, subject, begun)
  const typed = useSyncExternalStore(crmDrafts.subscribe, () => crmDrafts.get(key))
  /** Gives up what was typed, or only what was typed into these fields. */
  function discard(fields?: readonly (keyof Fields)[]) {
    const rest = Object.entries(fields ? crmDrafts.get(key) : {}).filter(
      ([name]) => !fields?.includes(name as keyof Fields),
    )
    crmDrafts.set(key, Object.fromEntries(rest))
  }
  const write = useGovernanceWrite(family, subject, () => discard())

  const standing = saved as Record<string, unknown>
  const changed = Object.entries(typed).filter(([name, { to }]) => !isSame(to, standing[name]))
  const overtaken = changed.filter(([name, { from }]) => !isSame(from, standing[name]))
  const changes = Object.fromEntries(changed.map(([name, { to }]) => [name, to])) as Partial<Fields>

  function replace(values: Partial<Fields>) {
    const draft = { ...crmDrafts.get(key) }
    for (const [name, to] of Object.entries(values)) {
      if (isSame(to, standing[name])) delete draft[name]
      else draft[name] = { from: standing[name], ...draft[name], to }
    }
    crmDrafts.set(key, draft)
  }
  return {
    ...write,
    fields: { ...saved, ...changes },
    /** Only what differs from what is saved. */
    changes,
    isChanged: changed.length > 0,
    /** The fields that the person has changed, and somebody else too since they began. */
    overtaken: overtaken.map(([name]) => name as keyof Fields),
    update: <Name extends keyof Fields>(name: Name, value: Fields[Name]) =>
      replace({ [name]: value } as unknown as Partial<Fields>),
    /** The same for several fields at once. */
    replace,
    discard,
  }
}
