import { useText } from '#client/assistant/conversation/copy.ts'
import { deleteAssistantSession } from '#client/assistant/data.ts'
import { newSession, openSession } from '#client/assistant/shared/openOrlek.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** What people have talked about with the assistant, to go on with it. */
export function Sessions({ current, open }: { current: string; open: (session: string) => void }) {
  const t = useText()
  const ageLabel = useAgeLabel()
  const { confirm } = useAppDialogs()
  const { records, hasMore, loadMore, isLoading, error, reload } = useRecords('AssistantSession', {
    sort: '-last_message_at',
    limit: 30,
  })
  async function remove(session_id: string) {
    const isMeant = await confirm({
      title: t('Delete this conversation?'),
      description: t('All that was said in it goes. What was done stays.'),
      confirmLabel: t('Delete conversation'),
      tone: 'danger',
    })
    if (!isMeant) return
    const remove = async () => {
      await deleteAssistantSession({ session_id })
      if (session_id === current) openSession(newSession())
    }
    await attempt(remove, { failed: t('The conversation was not deleted') })
  }
  if (!records.length)
    return (
      <div className="orlek-talk">
        {isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <EmptyState title={t('No conversations yet')} />
        )}
      </div>
    )
  return (
    <div className="orlek-sessions">
      <ul>
        {records.map(({ id, title, last_message_at }) => (
          <li key={id}>
            <button type="button" aria-current={id === current || undefined} onClick={() => open(id)}>
              <bdi>{title || t('From Orlek')}</bdi>
              <small>{ageLabel(last_message_at)}</small>
            </button>
            <RiridaIconButton label={t('Delete conversation')} onClick={() => void remove(id)}>
              <RiridaTrash size={16} />
            </RiridaIconButton>
          </li>
        ))}
      </ul>
      {hasMore && (
        <Button type="button" variant="link" onClick={loadMore}>
          {t('Show more')}
        </Button>
      )}
    </div>
  )
}
