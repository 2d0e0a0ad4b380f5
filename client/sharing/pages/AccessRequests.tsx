import { useSearchParams } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/sharing/copy.ts'
import { OwnRequestRow, RequestRow } from '#client/sharing/RequestRow.tsx'
import { ItemPermissionList } from '#client/sharing/shared/ItemPermissionList.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { ItemAccessStatus } from '#common/sharing/records.ts'

const waiting: ItemAccessStatus[] = ['PENDING']
const isOver: ItemAccessStatus[] = ['DENIED', 'USED', 'REVOKED']
const newest = { sort: '-updated_date', limit: 100 } as const

/** Who asks for access to what the person manages, and what they have asked for themselves. */
export default function AccessRequests() {
  const t = useText()
  const { everybody } = useMemberDirectory()
  const asked = useRecords('ItemAccessRequest', { query: { status: waiting }, ...newest })
  const own = useRecords('AccessRequest', newest)
  // Whoever comes from a notification may find that somebody else has decided meanwhile.
  const [address] = useSearchParams()
  const { record: named } = useRecord('ItemAccessRequest', address.get('request'))
  const shown = [...asked.records, ...(named && isOver.includes(named.status) ? [named] : [])]
  const personOf = new Map(everybody.map(member => [member.email, member]))
  const error = asked.error ?? own.error

  return (
    <AppPage size="narrow">
      <AppPageHeader
        title={t('Access requests')}
        description={t('Who would like to see or change what you manage, and what came of your own requests.')}
      />
      {error && (
        <Notice tone="danger" onRetry={() => [asked, own].forEach(({ reload }) => reload())}>
          {t('Access requests could not be loaded.')} {localizeUiError(error)}
        </Notice>
      )}
      <section>
        <SectionHeader title={t('Waiting for you')} />
        <ul>
          {shown.map(request => (
            <RequestRow key={request.id} request={request} person={personOf.get(request.requester_email)} />
          ))}
        </ul>
        {!shown.length && !asked.isLoading && !asked.error && (
          <p className="text-muted">{t('Nobody is waiting for a decision.')}</p>
        )}
      </section>
      {own.records.length > 0 && (
        <section>
          <SectionHeader title={t('Your requests')} />
          <ul>
            {own.records.map(request => (
              <OwnRequestRow key={request.id} request={request} />
            ))}
          </ul>
        </section>
      )}
      <ItemPermissionList />
    </AppPage>
  )
}
