import { useOperationWords } from '#client/crm/accounting/shared/useOperationWords.ts'
import { useText } from '#client/crm/connectors/copy.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import type { Backlog } from '#common/crm/connectors/connectors.ts'

/** How what the person has started stands. */
export function ConnectorBacklog({ title, backlog }: { title: string; backlog: Backlog }) {
  const t = useText()
  const nameOf = useOperationWords()
  const { decimal } = useCrmFormatters()
  const { states, oldestQueuedAt } = backlog
  return (
    <div>
      <h4 className="font-medium">{title}</h4>
      <p className="text-muted">{t('Your original operations only')}</p>
      {states.length ? (
        <ul>
          {states.map(({ state, count }) => (
            <li key={state}>
              {nameOf(state)}: <b>{decimal(String(count))}</b>
            </li>
          ))}
        </ul>
      ) : (
        <p>{t('No original operations in this scope')}</p>
      )}
      {oldestQueuedAt && (
        <p>
          {t('Oldest queued since')}: <CrmTime value={oldestQueuedAt} />
        </p>
      )}
    </div>
  )
}
