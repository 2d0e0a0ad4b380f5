import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { openConnection, openInvoiceOperation, openOdoo } from '#client/crm/accounting/shared/openAccounting.ts'
import { useOperationWords } from '#client/crm/accounting/shared/useOperationWords.ts'
import { ConnectorBacklog } from '#client/crm/connectors/ConnectorBacklog.tsx'
import { useText } from '#client/crm/connectors/copy.ts'
import { openInvoicingPause } from '#client/crm/connectors/data.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { describeEmailError } from '#client/email/shared/describeEmailError.ts'
import { openMail } from '#client/email/shared/openMail.ts'
import { openReceiveSettings } from '#client/email/shared/openReceiveSettings.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SettingsDisclosure } from '#client/ui/settings/SettingsDisclosure.tsx'
import type { Connector } from '#common/crm/connectors/connectors.ts'

/** Nobody knows yet what has come of these, and somebody has to look. */
const unclearStates = new Set(['UNKNOWN', 'CONFLICT', 'BLOCKED'])

/** One account by which the workspace reaches others. */
export function ConnectorCard({ connector }: { connector: Connector }) {
  const t = useText()
  const nameOf = useOperationWords()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  const { decimal } = useCrmFormatters()
  const { kind, id, name, disconnected, connectionChecked, enabled, queue, phonebook, originals } = connector
  const { record: connection } = useRecord('CrmAccountingConnection', kind === 'ACCOUNTING' ? id : undefined)
  const isAccounting = kind === 'ACCOUNTING'
  const isPaused = !!connector.receiveEnabled && connector.receiveState === 'PAUSED'
  const openOriginal = {
    ACCOUNTING: (invoice_id: string) => openInvoiceOperation({ invoice_id }),
    MAIL: (outgoingId: string) => openMail({ mailboxId: id, outgoingId }),
    SMS: undefined, // they stand with their records and customers
  }[kind]
  function configure() {
    if (kind === 'SMS') open({ section: 'panels' })
    else if (connection?.mode === 'ODOO18') openOdoo({ connection })
    else if (connection) openConnection({ connection })
  }
  function pause() {
    if (kind === 'SMS') open({ section: 'panels' })
    else if (isAccounting) openInvoicingPause({ connector })
    else openReceiveSettings({ mailboxId: id })
  }
  const checked = isAccounting
    ? connectionChecked
      ? t('Native provider profile verified')
      : t('Named provider qualification required')
    : connectionChecked
      ? t('Connection check recorded')
      : t('Connection check required')
  const unclear = [...queue.states, ...(phonebook?.states ?? [])].find(({ state }) => unclearStates.has(state))
  /** What somebody has to see to. */
  const trouble =
    (disconnected && t('Disconnected')) ||
    (isPaused && t('Automatic receive paused')) ||
    (unclear && nameOf(unclear.state))
  return (
    <SettingsDisclosure
      title={<bdi>{name}</bdi>}
      status={
        trouble ? <span className="text-danger">{trouble}</span> : enabled === false ? t('Sending paused') : checked
      }
      open={!!trouble}
      data-connector-id={id}
    >
      <div className="grid gap-sm">
        <div>
          <p className={disconnected ? 'text-danger' : 'text-muted'}>{disconnected ? t('Disconnected') : checked}</p>
          {enabled !== undefined && (
            <p className="text-muted">
              {enabled ? t('Sending enabled') : t('Sending paused')}
              {connector.allowedSenderCount !== undefined &&
                ` · ${t('Permitted sender lines')}: ${decimal(String(connector.allowedSenderCount))}`}
            </p>
          )}
          {kind === 'MAIL' && (
            <p className="text-muted">
              {connector.senderVerified ? t('Sender verification current') : t('Sender verification required')} ·{' '}
              {connector.receiveEnabled === null
                ? t('Receive settings unavailable')
                : connector.receiveEnabled
                  ? connector.receiveState !== 'PAUSED' && t('Automatic receive configured')
                  : t('Automatic receive off')}
              {isPaused && <span className="text-danger">{t('Automatic receive paused')}</span>}
              {connector.lastCompletedAt && (
                <>
                  {' · '}
                  {t('Last completed receive')}: <CrmTime value={connector.lastCompletedAt} />
                </>
              )}
            </p>
          )}
          {isPaused && connector.receiveCode && (
            <p className="text-danger">{describeEmailError(connector.receiveCode, language)}</p>
          )}
        </div>
        <ConnectorBacklog title={t('Original dispatch backlog')} backlog={queue} />
        {phonebook && <ConnectorBacklog title={t('Original phonebook backlog')} backlog={phonebook} />}
        <div className="flex flex-wrap gap-sm">
          {connector.canPause && (
            <Button size="sm" variant="outline" onClick={pause}>
              {kind === 'MAIL' ? t('Review receive pause') : t('Review sending pause')}
            </Button>
          )}
          {connector.canConfigure && (
            <Button size="sm" variant="outline" onClick={configure}>
              {t('Review connection settings')}
            </Button>
          )}
          {connector.canReceiveConfigure && !connector.canPause && (
            <Button size="sm" variant="outline" onClick={() => openReceiveSettings({ mailboxId: id })}>
              {t('Review automatic receiving')}
            </Button>
          )}
          {kind === 'SMS' && (
            <Button size="sm" variant="ghost" onClick={() => open({ section: 'inbound' })}>
              {t('Open native conversations')}
            </Button>
          )}
        </div>
        {originals.length > 0 && (
          <div>
            <h4 className="font-medium">{t('Latest ten original operations')}</h4>
            <ul>
              {originals.map(({ id: original, state, createdAt, place }) => {
                const words = (
                  <>
                    {nameOf(state)} · <CrmTime value={createdAt} />
                  </>
                )
                return (
                  <li key={original}>
                    {openOriginal ? (
                      <Button size="sm" variant="ghost" onClick={() => openOriginal(original)}>
                        {words}
                      </Button>
                    ) : place ? (
                      <Button size="sm" variant="ghost" asChild>
                        <Link to={createPageUrl('CRM', place)}>{words}</Link>
                      </Button>
                    ) : (
                      <span className="text-muted">{words}</span>
                    )}
                  </li>
                )
              })}
            </ul>
          </div>
        )}
      </div>
    </SettingsDisclosure>
  )
}
