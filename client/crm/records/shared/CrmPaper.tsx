import '#client/crm/records/shared/CrmPaper.css'
import '#client/crm/records/shared/RecordBlock.css'
import { type ReactNode, useState } from 'react'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useText } from '#client/crm/records/shared/copy.ts'
import { CrmTimeline } from '#client/crm/records/shared/CrmTimeline.tsx'
import type { ActivitySubject } from '#client/crm/records/shared/useCrmActivity.ts'
import { WithEmptyBlocks } from '#client/crm/records/shared/WithEmptyBlocks.tsx'
import { useItemElsewhere } from '#client/sharing/shared/useItemElsewhere.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { FailedDrawing, LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { crmErrorMessage } from '#client/ui/requests/crmErrorMessage.ts'
import type { Kind } from '#common/core/records.ts'

interface CrmPaperProps {
  title: string
  /** Above the title: what it belongs to. */
  eyebrow?: ReactNode
  meta?: ReactNode
  actions?: ReactNode
  /** What has happened with this stands beside the paper. */
  subject: ActivitySubject
  /** Private notes stand there too, as far as there are any for it, and above both a field to write one. */
  notes?: { count?: number; field: ReactNode; content: ReactNode }
  /** What it is: `CrmFacts`, and below that each part as a `RecordBlock`. */
  children: ReactNode
}

type View = 'overview' | 'activity' | 'notes'

/** What these tabs show stands elsewhere on the page. */
const withoutPanel = { 'aria-controls': undefined }

/**
 * The page of a record or a customer: what it is on the paper, and beside it what has happened. In a narrow window, each of them is a
 * tab.
 */
export function CrmPaper({ title, subject, notes, children, ...head }: CrmPaperProps) {
  const t = useText()
  const [view, setView] = useState<View>('overview')
  const choose = (next: string) => setView(next as View)
  const beside = (attributes?: typeof withoutPanel) => (
    <>
      <Tab value="activity" {...attributes}>
        {t('Customer activity')}
      </Tab>
      {notes && (
        <Tab value="notes" count={notes.count || undefined} {...attributes}>
          {t('Private notes')}
        </Tab>
      )}
    </>
  )
  return (
    <main className="crm-page" data-view={view}>
      <div className="crm-paper">
        <CrmPageHeader title={<bdi>{title}</bdi>} {...head} />
        <Tabs value={view} onValueChange={choose}>
          <TabList className="crm-views" aria-label={title}>
            <Tab value="overview" {...withoutPanel}>
              {t('Overview')}
            </Tab>
            {beside(withoutPanel)}
          </TabList>
        </Tabs>
        <div className="crm-parts">
          <WithEmptyBlocks>{children}</WithEmptyBlocks>
        </div>
      </div>
      <aside className="crm-beside">
        <Tabs value={view === 'notes' ? view : 'activity'} onValueChange={choose}>
          <TabList aria-label={title}>{beside()}</TabList>
          {notes?.field}
          <TabPanel value="activity" className="crm-pane">
            <CrmTimeline {...subject} />
          </TabPanel>
          {notes && (
            <TabPanel value="notes" isKept className="crm-pane">
              {notes.content}
            </TabPanel>
          )}
        </Tabs>
      </aside>
    </main>
  )
}

/** The same while it is on its way. */
export const WaitingPaper = () => (
  <main className="crm-page" data-view="overview" aria-busy>
    <div className="crm-paper">
      <Skeleton className="h-6 my-sm w-1/2" />
      <WaitingRows className="h-row" count={5} />
    </div>
    <aside className="crm-beside" />
  </main>
)

interface MissingPaperProps {
  kind: Kind
  id: string
  error: unknown
  reload: () => void
}

/** It is gone or closed to the person, and nobody learns which it is; or it could not be read. */
export function MissingPaper({ kind, id, error, reload }: MissingPaperProps) {
  const t = useText()
  const { section, open } = useCrmPage()
  const hasFailed = !!error && !isRefusedAccess(error)
  if (useItemElsewhere(kind, hasFailed ? null : id)) return <WaitingPaper />
  return (
    <main>
      <AppEmptyState
        illustration={hasFailed ? <FailedDrawing /> : <LockedDrawing />}
        title={hasFailed ? t('This could not be loaded') : t('This is not here')}
        description={hasFailed ? crmErrorMessage(error) : t('It was deleted, or you may not see it any more.')}
        action={
          hasFailed ? (
            <Button variant="outline" onClick={reload}>
              {t('Try again')}
            </Button>
          ) : (
            <Button onClick={() => open({ section }, { replace: true })}>{t('Back to the list')}</Button>
          )
        }
      />
    </main>
  )
}
