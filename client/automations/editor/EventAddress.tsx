import { useText } from '#client/automations/editor/copy.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What programs send there. */
const request = `Authorization: Bearer …
{"title": "…", "description": "…"}`

/** Where other programs tell a rule of what happens there. Only a rule that is saved has such an address. */
export function EventAddress({ rule }: { rule: RecordOf<'AutomationRule'> | null | undefined }) {
  const t = useText()
  const { choices, draft } = useRuleEditing()
  if (draft.trigger.eventType !== 'webhook.received') return null
  const [workspace, id] = [choices.workspaceId, rule?.id ?? ''].map(encodeURIComponent)
  const address = `${location.origin}/api/workspace-api/v1/${workspace}/automations/${id}/events`
  return (
    <p className="rule-note rule-note--indented">
      {rule ? (
        <>
          {t('Programs with an API key of the workspace send their events here:')}{' '}
          <code dir="ltr" className="wrap-anywhere select-all">
            {address}
          </code>
          <code dir="ltr" className="block whitespace-pre-line">
            {request}
          </code>
        </>
      ) : (
        t('Once it is saved, its address for other programs stands here.')
      )}
    </p>
  )
}
