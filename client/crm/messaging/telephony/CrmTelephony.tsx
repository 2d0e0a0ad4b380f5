import '#client/crm/messaging/conversations/conversations.css'
import '#client/crm/messaging/telephony/telephony.css'
import { Fragment, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { CallGap } from '#client/crm/messaging/telephony/CallGap.tsx'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { openPbxConnections } from '#client/crm/messaging/telephony/openPbxConnections.ts'
import { PbxCallReview } from '#client/crm/messaging/telephony/PbxCallReview.tsx'
import { PbxCallRow } from '#client/crm/messaging/telephony/PbxCallRow.tsx'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Who has called, and where each call belongs. */
export default function CrmTelephony() {
  const t = useText()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  const chosen = useSearchParams()[0].get('call') ?? undefined
  const [isLoose, setIsLoose] = useState(false)
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('PbxCall', {
    query: isLoose ? { record_id: null } : {},
    sort: '-created_date',
    limit: 50,
  })
  const streams = useRecords('PbxStream')
  const { records: opened } = useRecords('PbxCall', chosen ? { query: { id: chosen } } : null)
  const call = opened[0]
  const silent = streams.records.filter(({ silent_since }) => silent_since)
  const gaps = streams.records.filter(({ silent_since, lastGapAt }) => lastGapAt && !silent_since)
  const choose = (id?: string) => open({ section: 'telephony', call: id })
  return (
    <main className="crm-talk" data-open={!!call || undefined}>
      <div className="crm-talk-list">
        <CrmPageHeader
          title={pickLanguageText(language, ...titleOfCrmSection('telephony'))}
          actions={
            <RiridaIconButton label={t('Connections')} onClick={() => openPbxConnections()}>
              <RiridaSettings size={16} />
            </RiridaIconButton>
          }
        />
        <div className="crm-talk-chips">
          <Chip aria-pressed={!isLoose} onClick={() => setIsLoose(false)}>
            {t('All')}
          </Chip>
          <Chip aria-pressed={isLoose} onClick={() => setIsLoose(true)}>
            {t('Without a case')}
          </Chip>
        </div>
        <div className="crm-talk-rows">
          {silent.map(stream => (
            <CallGap key={stream.id} since={stream.silent_since!} isSilent />
          ))}
          {!records.length && (isLoading || error) ? (
            <UnreadRecords error={error} reload={reload} />
          ) : records.length ? (
            <>
              <ErrorNotice error={error} onRetry={reload} />
              <ul>
                {records.map((each, at) => (
                  <Fragment key={each.id}>
                    {gaps
                      .filter(({ lastGapAt }) => {
                        const isNewer = !at || lastGapAt! <= records[at - 1]!.created_date
                        return isNewer && lastGapAt! > each.created_date
                      })
                      .map(({ id, lastGapAt }) => (
                        <li key={id}>
                          <CallGap since={lastGapAt!} />
                        </li>
                      ))}
                    <li>
                      <PbxCallRow call={each} isOpen={each.id === chosen} />
                    </li>
                  </Fragment>
                ))}
              </ul>
              {hasMore && (
                <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
                  {t('Next calls')}
                </Button>
              )}
            </>
          ) : (
            <NoCalls isLoose={isLoose} />
          )}
        </div>
      </div>
      {call ? (
        <PbxCallReview key={call.id} call={call} onClose={() => choose()} />
      ) : (
        <p className="crm-talk-nothing text-muted">{records.length > 0 && t('Choose an original call')}</p>
      )}
    </main>
  )
}

function NoCalls({ isLoose }: { isLoose: boolean }) {
  const t = useText()
  if (isLoose) return <p className="px-[18px] text-muted">{t('Every call has its place.')}</p>
  return (
    <AppEmptyState
      illustration={<EmptyListDrawing />}
      title={t('No calls yet')}
      description={t('Calls stand here as soon as a telephone exchange is connected and tells of them.')}
      action={
        <Button variant="secondary" onClick={() => openPbxConnections()}>
          {t('Connections')}
        </Button>
      }
    />
  )
}
