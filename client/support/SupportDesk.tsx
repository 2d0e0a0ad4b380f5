import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/support/copy.ts'
import { readSupportDesk } from '#client/support/data.ts'
import { NewCaseDialog } from '#client/support/NewCaseDialog.tsx'
import { SupportServiceUpdates } from '#client/support/SupportServiceUpdates.tsx'
import { TicketDialog } from '#client/support/TicketDialog.tsx'
import { TicketRow } from '#client/support/TicketRow.tsx'
import { useCaseNews } from '#client/support/useCaseNews.ts'
import { useSupportAnswer } from '#client/support/useSupportAnswer.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaSupport } from '#client/ui/icons/RiridaSupport.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'

/** What somebody has asked in a workspace. One of these lies open over the list. */
export function SupportDesk({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const [search, setSearch] = useSearchParams()
  const { canOpenOwnerSettings } = useWorkspaceAccess()
  const [isAsking, setIsAsking] = useState(false)
  const { answer, error, reload } = useSupportAnswer(() =>
    readSupportDesk({ workspace_id: workspaceId, __fresh: true }),
  )
  useCaseNews(false)
  const openId = search.get('ticket')
  const open = (ticket: string | null) =>
    setSearch(now => {
      now.delete('ticket')
      if (ticket) now.set('ticket', ticket)
      return now
    })

  const ask = (
    <Button disabled={!answer?.isOpen} onClick={() => setIsAsking(true)}>
      <RiridaPlus size={16} />
      {t('Ask for help')}
    </Button>
  )
  return (
    <>
      <SupportServiceUpdates />
      <ErrorNotice error={error} onRetry={reload} />
      {!answer && !error && <ContentSkeleton variant="rows" />}
      {answer && !answer.isOpen && (
        <Notice>
          {t('Nobody answers questions on this server yet. Ask whoever runs it.')}{' '}
          {canOpenOwnerSettings && t('If that is you: its setting PLATFORM_ADMINS names who answers.')}
        </Notice>
      )}
      {answer?.isOpen && !answer.cases.length && (
        <EmptyState
          icon={RiridaSupport}
          title={t('No questions yet')}
          description={t('Write to the Ririda team. You find the answer here and in your inbox.')}
          action={ask}
        />
      )}
      {!!answer?.cases.length && (
        <section>
          <SectionHeader title={t('Your questions')} action={ask} />
          <ul>
            {answer.cases.map(row => (
              <TicketRow
                key={row.id}
                row={row}
                definitions={answer.categories}
                isOpen={row.id === openId}
                open={open}
              />
            ))}
          </ul>
        </section>
      )}
      {isAsking && answer && (
        <NewCaseDialog
          workspaceId={workspaceId}
          categories={answer.categories}
          onAsked={open}
          onClose={() => setIsAsking(false)}
        />
      )}
      {openId && <TicketDialog key={openId} id={openId} isStaff={false} onClose={() => open(null)} />}
    </>
  )
}
