import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/crm/followups/copy.ts'
import { activateEventConnection, getRuleQuota, removeEventConnection } from '#client/crm/followups/data.ts'
import { openConnectionEditor } from '#client/crm/followups/openConnectionEditor.ts'
import { useEventWords } from '#client/crm/followups/useEventWords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

type Connection = RecordOf<'CrmEventConnection'>

/** The tools elsewhere that hear what happens in the CRM, for those who manage automations. */
export function ExternalEventConnections() {
  return useWorkspaceAccess().canManageAutomations && <Connections />
}

function Connections() {
  const t = useText()
  const canPublish = useWorkspaceAccess().may('data.export')
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmEventConnection', { limit: 50 })
  const { answer: quota } = useAnswer(
    () => getRuleQuota({}),
    ({ entity }) => entity === 'CrmEventConnection' || entity === 'AutomationRule',
  )
  const isFull = !!quota && quota.used >= quota.limit
  return (
    <section aria-label={t('External CRM connections')} className="mt-2xl">
      <SectionHeader
        title={t('External CRM connections')}
        description={t('Connect your chosen tool or platform, including n8n, through an approved HTTPS destination.')}
        action={
          canPublish && (
            <Button variant="outline" size="sm" disabled={isFull} onClick={() => openConnectionEditor({})}>
              {t('New connection')}
            </Button>
          )
        }
      />
      {!canPublish && <Notice>{t('Publishing connections requires the CRM export permission.')}</Notice>}
      {isFull && <Notice>{t('Connections, CRM follow-ups and Task automation share one rule quota.')}</Notice>}
      {!records.length &&
        (isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <p className="text-muted">{t('No external connections yet.')}</p>
        ))}
      <ul>
        {records.map(connection => (
          <ConnectionRow key={connection.id} connection={connection} canPublish={canPublish} />
        ))}
      </ul>
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('More connections')}
        </Button>
      )}
    </section>
  )
}

function ConnectionRow({ connection, canPublish }: { connection: Connection; canPublish: boolean }) {
  const t = useText()
  const { events } = useEventWords()
  const { confirm } = useAppDialogs()
  const { id: connection_id, name, endpointHost, active, version, run_as_email, eventTypes, silent_since } = connection
  const runsAsMe = useAuth().user?.email === run_as_email
  const failed = t('“{0}” was not changed', name)

  async function activate() {
    const isSure = await confirm({
      title: active ? t('Disable connection') : t('Enable connection'),
      emphasis: name,
      description: active
        ? t('Events that still wait are not sent any more.')
        : t('Only new events are sent. Those that were stopped earlier are not revived.'),
      confirmLabel: active ? t('Disable connection') : t('Enable connection'),
    })
    if (isSure) await attempt(() => activateEventConnection({ connection_id, active: !active }), { failed })
  }
  async function remove() {
    const isSure = await confirm({
      title: t('Delete connection'),
      emphasis: name,
      description: t('Its address and its key are forgotten. What it has sent stays with the records.'),
      confirmLabel: t('Delete connection'),
      tone: 'danger',
    })
    if (isSure) await attempt(() => removeEventConnection({ connection_id }), { failed })
  }
  return (
    <li className="flex flex-wrap items-center gap-sm border-b border-grid py-md" aria-label={name}>
      <div className="min-w-[220px] flex-1">
        <h3 className="font-medium">
          <bdi>{name}</bdi>
        </h3>
        <p className="type-caption text-muted">
          <bdi dir="ltr">{endpointHost}</bdi> · {active ? t('Enabled') : t('Disabled')} · {t('Version {0}', version)} ·{' '}
          {runsAsMe ? t('Runs as you') : t('Runs as its publishing user')}
        </p>
        <p className="type-caption text-muted">{joinFacts(eventTypes.map(type => events[type]))}</p>
        {active && silent_since && (
          <p className="type-caption text-danger">
            {t('Nobody acknowledges its events since')} <CrmTime value={silent_since} />
          </p>
        )}
      </div>
      <Button variant="ghost" size="sm" onClick={() => void remove()}>
        {t('Delete')}
      </Button>
      <Button
        variant="outline"
        size="sm"
        disabled={!active && !(canPublish && runsAsMe)}
        onClick={() => void activate()}
      >
        {active ? t('Disable connection') : t('Enable connection')}
      </Button>
      <Button variant="outline" size="sm" disabled={!canPublish} onClick={() => openConnectionEditor({ connection })}>
        {t('Edit connection')}
      </Button>
    </li>
  )
}
