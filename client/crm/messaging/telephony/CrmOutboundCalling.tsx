import type { ReactNode } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { listCallingConnections } from '#client/crm/messaging/telephony/data.ts'
import { openPbxConnections } from '#client/crm/messaging/telephony/openPbxConnections.ts'
import { OutboundCallingPolicyForm } from '#client/crm/messaging/telephony/OutboundCallingPolicyForm.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Which colleagues place calls from records, through which telephone exchange. Most only read whether that is possible. */
export default function CrmOutboundCalling() {
  return useCrmGate().access?.capabilities.configure ? <CallingPolicies /> : <CallingConnections />
}

function CallingConnections() {
  const t = useText()
  const { answer, error, reload } = useAnswer(
    () => listCallingConnections({ __fresh: true }),
    ({ entity }) => entity === 'PbxConnection' || entity === 'PbxCallingPolicy',
  )
  return (
    <AppPage size="narrow">
      <CallingHeader />
      {!answer ? (
        <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
      ) : answer.length ? (
        answer.map(({ id, name, enabled }) => (
          <p key={id}>
            <bdi>{name}</bdi> · {enabled ? t('Enabled') : t('Disabled')}
          </p>
        ))
      ) : (
        <NoConnections />
      )}
    </AppPage>
  )
}

function CallingHeader({ actions }: { actions?: ReactNode }) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <CrmPageHeader
      title={pickLanguageText(language, ...titleOfCrmSection('outbound-calling'))}
      description={t('Native extensions and reviewed calls from permitted cases.')}
      actions={actions}
    />
  )
}

function NoConnections({ action }: { action?: ReactNode }) {
  const t = useText()
  return (
    <AppEmptyState
      illustration={<EmptyListDrawing />}
      title={t('First configure the native PBX bridge.')}
      description={t('Colleagues then call customers from their records, and their own telephone rings first.')}
      action={action}
    />
  )
}

function CallingPolicies() {
  const t = useText()
  const { open } = useCrmPage()
  const connections = useRecords('PbxConnection', { query: { archived: false }, sort: 'name' })
  const policies = useRecords('PbxCallingPolicy')
  const { records } = connections
  const isLoading = connections.isLoading || policies.isLoading
  const error = connections.error ?? policies.error
  return (
    <AppPage size="narrow">
      <CallingHeader
        actions={
          records.length > 0 && (
            <Button variant="outline" onClick={() => open({ section: 'telephony' })}>
              {t('Native PBX bridge settings')}
            </Button>
          )
        }
      />
      {isLoading || error ? (
        <UnreadRecords
          error={error}
          reload={() => {
            connections.reload()
            policies.reload()
          }}
        />
      ) : records.length ? (
        records.map(connection => (
          <OutboundCallingPolicyForm
            key={connection.id}
            connection={connection}
            policy={policies.records.find(({ connection_id }) => connection_id === connection.id)}
          />
        ))
      ) : (
        <NoConnections
          action={
            <Button variant="secondary" onClick={() => openPbxConnections()}>
              {t('Connections')}
            </Button>
          }
        />
      )}
    </AppPage>
  )
}
