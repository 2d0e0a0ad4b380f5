import '#client/crm/foundation/shared/CrmSplit.css'
import '#client/crm/forecasts/forecasts.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { SalesTargetEditor } from '#client/crm/forecasts/SalesTargetEditor.tsx'
import { SalesTargetReport } from '#client/crm/forecasts/SalesTargetReport.tsx'
import { useTargetWords } from '#client/crm/forecasts/useTargetWords.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** What people, teams and territories should reach, and how far they are. */
export default function CrmSalesTargets() {
  const t = useText()
  const { language } = useLanguage()
  const today = useCrmToday()
  const { section, record: chosen, open } = useCrmPage()
  const canManage = useCrmGate().access?.capabilities.revenue
  const { whose, daysOf } = useTargetWords()
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmSalesTarget', { sort: '-endsOn' })
  const { records: opened } = useRecords('CrmSalesTarget', chosen ? { query: { id: chosen } } : null)
  const [edited, setEdited] = useState<RecordOf<'CrmSalesTarget'> | 'new'>()
  const title = pickLanguageText(language, ...titleOfCrmSection('sales-targets'))
  const choose = (record?: string) => open({ section, record })
  const add = canManage && (
    <Button onClick={() => setEdited('new')}>
      <RiridaPlus size={16} aria-hidden />
      {t('New target')}
    </Button>
  )
  return (
    <main className="crm-split" data-open={opened.length > 0 || undefined}>
      <div className="crm-split-main">
        <CrmPageHeader
          title={title}
          description={t('Salesperson, team and territory targets with historical attainment and separate currencies.')}
          actions={records.length > 0 && add}
        />
        {!records.length && (isLoading || error) ? (
          <UnreadRecords error={error} reload={reload} />
        ) : records.length ? (
          <section aria-label={t('Choose target')}>
            <ErrorNotice error={error} onRetry={reload} />
            <ul>
              {records.map(target => (
                <li key={target.id}>
                  <Link
                    className="forecast-link"
                    aria-current={target.id === chosen || undefined}
                    to={createPageUrl('CRM', { section, record: target.id })}
                  >
                    <span className="min-w-0 truncate">
                      <bdi>{target.label}</bdi> <bdi className="text-muted">{whose(target)}</bdi>
                    </span>
                    <span className="text-muted">{target.endsOn < today ? t('Ended') : daysOf(target)}</span>
                  </Link>
                </li>
              ))}
            </ul>
            {hasMore && (
              <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
                {t('Show more')}
              </Button>
            )}
          </section>
        ) : (
          <AppEmptyState
            illustration={<EmptyListDrawing />}
            title={t('No visible targets have been configured.')}
            description={
              canManage
                ? t('Say what somebody should reach, and see how far they are with every deal that they win.')
                : t('Here you will see your own targets, and those of your teams.')
            }
            action={add}
          />
        )}
      </div>
      {opened.map(target => (
        <SalesTargetReport
          key={target.id}
          target={target}
          onEdit={canManage ? () => setEdited(target) : undefined}
          onClose={() => choose()}
        />
      ))}
      {edited && (
        <SalesTargetEditor
          target={edited === 'new' ? undefined : edited}
          onSaved={choose}
          onClose={() => setEdited(undefined)}
        />
      )}
    </main>
  )
}
