import { useAnswer } from '#client/core/data/useAnswer.ts'
import { nameOfResource } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { links } from '#client/crm/accounting/data.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'

/** The invoices and payments of a record in one line each, for whoever reads the accounting system from which they come. */
export function CommercialReferences({ record_id }: { record_id: string }) {
  const isThere = !!useCrmGate().access?.capabilities.accounting
  return isThere && <References record_id={record_id} />
}

function References({ record_id }: { record_id: string }) {
  const t = useText()
  const { answer = [] } = useAnswer(
    () => links({ record_id, __fresh: true }),
    ({ entity, id }) => entity === 'CrmAccountingResource' || (entity === 'CrmRecord' && id === record_id),
    record_id,
  )
  const current = answer.filter(({ retired }) => !retired)
  if (!current.length) return null
  const origins = {
    MANUAL_SOURCE: t('Declared source import'),
    AUTHENTICATED_BRIDGE: t('Authenticated bridge'),
    QUALIFIED_PROVIDER: t('Qualified provider'),
  }
  return (
    <>
      <p className="text-muted">
        {t('Payment status has not been assessed. Commercial references keep their original accounting authority.')}
      </p>
      <ul>
        {current.map(({ id, connection, resource }) => (
          <li key={id}>
            <bdi>{connection.name}</bdi> · <bdi>{nameOfResource(resource)}</bdi> · {origins[resource.origin]} ·{' '}
            <CrmTime value={resource.asOf} />
          </li>
        ))}
      </ul>
    </>
  )
}
