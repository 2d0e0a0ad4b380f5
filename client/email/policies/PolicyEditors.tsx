import './policies.css'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/email/policies/copy.ts'
import { readMailboxPolicies } from '#client/email/policies/data.ts'
import { HostedForwardingEditor } from '#client/email/policies/HostedForwardingEditor.tsx'
import { HostedQuarantineEditor } from '#client/email/policies/HostedQuarantineEditor.tsx'
import type { PolicyEditorProps } from '#client/email/policies/policyEditor.ts'
import { VacationReplyEditor } from '#client/email/policies/VacationReplyEditor.tsx'
import { AccessCheckStatus } from '#client/email/shared/AccessCheckStatus.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import type { RecordOf } from '#common/core/records.ts'

export type PolicyTab = 'vacation' | 'forwarding' | 'quarantine'

interface PolicyEditorsProps extends Omit<PolicyEditorProps, 'connectionId' | 'isActive'> {
  /** A mailbox of the person's own. */
  resource: Pick<RecordOf<'HostedResource'>, 'state' | 'revision' | 'connectionId'>
  tab: PolicyTab
  onTab: (tab: PolicyTab) => void
}

/** What a hosted mailbox does by itself: it answers, sends on and keeps back. */
export function PolicyEditors({ resource, tab, onTab, ...props }: PolicyEditorsProps) {
  const t = useText()
  const { state, revision, connectionId } = resource
  const own = { connectionId: connectionId!, isActive: state === 'ACTIVE', ...props }
  return (
    <Tabs value={tab} onValueChange={tab => onTab(tab as PolicyTab)}>
      <TabList aria-label={t('Mailbox rules')}>
        <Tab value="vacation">{t('Automatic replies')}</Tab>
        <Tab value="forwarding">{t('Forwarding')}</Tab>
        <Tab value="quarantine">{t('Quarantine')}</Tab>
      </TabList>
      {/* What was set since is read afresh. */}
      <SetPolicies key={`${connectionId} ${revision}`} {...own} />
      <TabPanel value="quarantine">
        <HostedQuarantineEditor key={`${connectionId} ${revision}`} {...own} />
      </TabPanel>
    </Tabs>
  )
}

function SetPolicies(props: PolicyEditorProps) {
  const { connectionId: connection_id } = props
  const { answer, error, reload } = useAnswer(() => readMailboxPolicies({ connection_id }))
  const waiting = !answer && <AccessCheckStatus error={error} reload={reload} />
  return (
    <>
      <TabPanel value="vacation" isKept>
        {answer ? <VacationReplyEditor {...props} vacation={answer.vacation} canSet={answer.canSend} /> : waiting}
      </TabPanel>
      <TabPanel value="forwarding" isKept>
        {answer ? <HostedForwardingEditor {...props} forwarding={answer.forwarding} /> : waiting}
      </TabPanel>
    </>
  )
}
