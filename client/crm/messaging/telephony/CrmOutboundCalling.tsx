import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { openPbxConnections } from '#client/crm/messaging/telephony/openPbxConnections.ts'
import { OutboundCallingPolicyForm } from '#client/crm/messaging/telephony/OutboundCallingPolicyForm.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Which colleagues place calls from records, through which telephone exchange. */
export default function CrmOutboundCalling() {
  const t = useText()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  const canManage = useCrmGate().access?.capabilities.configure
  const connections = useRecords('PbxConnection', { query: { archived: false }, sort: 'name' })
  const policies = useRecords('PbxCallingPolicy')
  const { records } = connections
  const isLoading = connections.isLoading || policies.isLoading
  const error = connections.error ?? policies.error
  const policyOf = (id: string) => policies.records.find(({ connection_id }) => connection_id === id)
  return (
    <AppPage size="narrow">
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('outbound-calling'))}
        description={t('Native extensions and reviewed calls from permitted cases.')}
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
        records.map(connection => {
          const policy = policyOf(connection.id)
          return canManage ? (
            <OutboundCallingPolicyForm key={connection.id} connection={connection} policy={policy} />
          ) : (
            <p key={connection.id}>
              <bdi>{connection.name}</bdi> · {policy?.enabled ? t('Enabled') : t('Disabled')}
            </p>
          )
        })
      ) : (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('First configure the native PBX bridge.')}
          description={t('Colleagues then call customers from their records, and their own telephone rings first.')}
          action={
            canManage && (
              <Button variant="secondary" onClick={() => openPbxConnections()}>
                {t('Connections')}
              </Button>
            )
          }
        />
      )}
    </AppPage>
  )
}
