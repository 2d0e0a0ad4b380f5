import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { BindPanelDialog } from '#client/crm/messaging/panel-support/BindPanelDialog.tsx'
import { useText } from '#client/crm/messaging/panel-support/copy.ts'
import { RequestSupportDialog } from '#client/crm/messaging/panel-support/RequestSupportDialog.tsx'
import { SupportGrant } from '#client/crm/messaging/panel-support/SupportGrant.tsx'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SMS_PROVIDERS } from '#common/usage/smsPanels.ts'

/** The customer's own SMS panel, and which colleagues may read some of it. */
export default function PanelSupportPanel({ account, canEdit }: Slots['PanelSupport']) {
  const t = useText()
  const canBind = !!useCrmGate().access?.capabilities.configure && canEdit
  const [open, setOpen] = useState<'bind' | 'request'>()
  const query = { account_id: account.id }
  const bindings = useRecords('PanelSupportBinding', { query, limit: 1 })
  const grants = useRecords('PanelSupportGrant', { query, sort: '-created_date', limit: 10 })
  const [binding] = bindings.records
  const isReady = binding?.status === 'CONNECTED'
  const isLoading = bindings.isLoading && !binding
  const { error, reload } = bindings.error ? bindings : grants
  const close = () => setOpen(undefined)
  return (
    <section className="grid gap-sm">
      <h3 className="type-h3">{t('Panel of the customer')}</h3>
      <ErrorNotice error={error} onRetry={reload} />
      {binding ? (
        <p>
          {SMS_PROVIDERS[binding.provider].name} ·{' '}
          <bdi dir="ltr" className="break-all">
            {binding.accountName}
          </bdi>
        </p>
      ) : (
        !isLoading && (
          <p className="text-muted">
            {t(
              'Connect the customer’s own SMS account. Nothing is sent from it, and it shows nothing until they agree.',
            )}
          </p>
        )
      )}
      {binding && !isReady && <Notice>{t('It does not let us in any more. Connect it again.')}</Notice>}
      {canEdit && (
        <div className="flex flex-wrap gap-sm">
          {isReady && (
            <Button size="sm" variant="secondary" onClick={() => setOpen('request')}>
              {t('Ask for support access')}
            </Button>
          )}
          {canBind && !isLoading && (
            <Button size="sm" variant={isReady ? 'ghost' : 'secondary'} onClick={() => setOpen('bind')}>
              {binding ? t('Change panel') : t('Connect panel')}
            </Button>
          )}
        </div>
      )}
      {!binding && !isLoading && !canBind && (
        <p className="text-muted">{t('Whoever configures the CRM can connect it.')}</p>
      )}
      {grants.records.length > 0 && (
        <ul className="grid gap-lg">
          {grants.records.map(grant => (
            <SupportGrant key={grant.id} grant={grant} isReady={isReady} canEdit={canEdit} />
          ))}
        </ul>
      )}
      {grants.hasMore && (
        <Button size="sm" variant="ghost" busy={grants.isLoading} onClick={grants.loadMore}>
          {t('More support requests')}
        </Button>
      )}
      {open === 'bind' && <BindPanelDialog account={account} binding={binding} onClose={close} />}
      {open === 'request' && <RequestSupportDialog account={account} onClose={close} />}
    </section>
  )
}
