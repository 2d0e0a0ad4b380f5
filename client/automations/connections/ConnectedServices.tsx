import { useText } from '#client/automations/connections/copy.ts'
import { disconnectAutomationService } from '#client/automations/connections/data.ts'
import { openConnectService } from '#client/automations/connections/openConnectService.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { type ConnectedService, connectedServices, serviceKeys } from '#common/automations/connections/services.ts'

/** In which services the rules of the workspace can write. */
export function ConnectedServices() {
  const t = useText()
  const { confirm } = useAppDialogs()
  const { records, isLoading, error, reload } = useRecords('AutomationConnection')

  async function disconnect(service: ConnectedService) {
    const isSure = await confirm({
      title: `${connectedServices[service].name}: ${t('Disconnect')}`,
      description: t('Steps that write there will fail until it is connected again.'),
      confirmLabel: t('Disconnect'),
      tone: 'danger',
    })
    if (isSure) await attempt(() => disconnectAutomationService({ service }), { failed: t('Could not disconnect') })
  }

  return (
    <section>
      <SectionHeader title={t('Services')} description={t('Automations write there in the name of this workspace.')} />
      {!records.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <ul className="automation-services">
          {serviceKeys.map(service => {
            const { name } = connectedServices[service]
            const connection = records.find(record => record.service === service)
            return (
              <li key={service} aria-label={name}>
                <div>
                  <h3>{name}</h3>
                  <small>
                    {connection ? t('Connected with {0}', new URL(connection.address).host) : t('Not connected')}
                  </small>
                </div>
                {connection && (
                  <Button variant="ghost" size="sm" onClick={() => void disconnect(service)}>
                    {t('Disconnect')}
                  </Button>
                )}
                <Button variant="secondary" size="sm" onClick={() => openConnectService({ service, connection })}>
                  {connection ? t('Change') : t('Connect')}
                </Button>
              </li>
            )
          })}
        </ul>
      )}
    </section>
  )
}
