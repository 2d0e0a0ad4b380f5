/*
 * Lists the connected panels with their state and offers the actions to whoever may configure.
 * Panels and receiving settings are read separately and joined by panel_id, so that each card gets
 * its panel and, if there is one, its settings. The cards change nothing themselves apart from
 * starting a verification; the other buttons open dialogs or screens for the panel. The status
 * lines and the choice of buttons both come from the same few fields of the records.
 */
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/messaging/panels/copy.ts'
import { verifyPanel } from '#client/crm/messaging/panels/data.ts'
import { openPanelConnection, openPanelEditor, openReceiving } from '#client/crm/messaging/panels/openPanels.ts'
import { PanelBalance } from '#client/crm/messaging/panels/PanelBalance.tsx'
import { openPhonebookGroups } from '#client/crm/messaging/phonebooks/data.ts'
import { openSmsOperations } from '#client/crm/messaging/texts/data.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { SMS_PROVIDERS } from '#common/usage/smsPanels.ts'

/** The accounts by which the workspace writes to customers and receives texts. */
export default function SmsPanelsScreen() {
  const t = useText()
  // False as long as the access is not there, so the buttons appear only once the capability is
  // known.
  const canManage = !!useCrmGate().access?.capabilities.configure
  const { records: panels, isLoading, error, reload } = useRecords('SmsPanel', { sort: 'created_date' })
  // Matched to the panels in the list below. A panel for which no settings are found is shown as
  // not receiving.
  const receiving = useRecords('ReceivingSettings')
  // Without the capability this is false, which React draws as nothing. It stands in the header
  // when there are panels and in the empty state when there are none, so it is not seen twice.
  const add = canManage && (
    <Button variant="secondary" onClick={() => openPanelConnection({})}>
      <RiridaPlus size={16} aria-hidden />
      {t('Connect panel')}
    </Button>
  )
  // Loading or an error takes over the page only while there is no panel to show. Once there are
  // some, an error stands above the list and the cards stay. The empty state therefore means that
  // reading has finished without an error and found nothing.
  return (
    <AppPage>
      <CrmPageHeader
        title={t('SMS panels')}
        description={t('Workspace providers and permitted senders, connected to the same customer conversations.')}
        actions={panels.length > 0 && add}
      />
      {!panels.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <>
          <ErrorNotice error={error} onRetry={reload} />
          {!panels.length && (
            <AppEmptyState
              illustration={<EmptyListDrawing />}
              title={t('No panels available')}
              description={t('A connection manager can connect, verify and enable the workspace’s account.')}
              action={add}
            />
          )}
          <ul className="grid gap-xl">
            {panels.map(panel => (
              <PanelCard
                key={panel.id}
                panel={panel}
                settings={receiving.records.find(({ panel_id }) => panel_id === panel.id)}
                canManage={canManage}
              />
            ))}
          </ul>
        </>
      )}
    </AppPage>
  )
}

interface PanelCardProps {
  panel: RecordOf<'SmsPanel'>
  /**
   * Missing when no receiving settings belong to this panel; the card then says that receiving is
   * disabled.
   */
  settings?: RecordOf<'ReceivingSettings'>
  canManage: boolean
}

/**
 * One account with its state, its problems and its actions. Everyone who sees the list sees the
 * state; the whole row of buttons needs canManage.
 */
function PanelCard({ panel, settings, canManage }: PanelCardProps) {
  const t = useText()
  const [isVerifying, setIsVerifying] = useState(false)
  // Holds whatever the verification was rejected with, hence unknown; localizeUiError turns it
  // into text.
  const [problem, setProblem] = useState<unknown>()
  const { name, provider, enabled, verifiedAt, accountName, allowedSenderLines, balance, last_error } = panel
  // The catch turns a rejection into the notice on the card. The await then goes on in either
  // case, so the button stops being busy after a failure too, and the caller can drop the promise
  // with void. The answer itself is not used here; the card draws its state from the panel it is
  // given.
  async function verify() {
    setIsVerifying(true)
    // Takes away the notice of an earlier attempt, so that it does not stand beside the one now
    // running.
    setProblem(undefined)
    await verifyPanel({ panel_id: panel.id }).catch(setProblem)
    setIsVerifying(false)
  }
  // A refusal outweighs an earlier verification: with verifiedAt set and last_error 'REFUSED' the
  // card still says that verification is needed. It also puts the renewal of credentials in place
  // of finishing the connection and hides the phonebook groups.
  const isShut = last_error === 'REFUSED'
  // The provider's name is left out when the panel bears the same one, as it would stand there
  // twice. Only one of the two leading buttons can appear: a refused panel goes to the
  // credentials, while one that is merely not enabled opens the wizard without isRenewed and so
  // lands on its lines. A panel that is enabled and not refused shows neither.
  return (
    <li aria-label={name} className="grid gap-sm">
      <div>
        <h2 className="type-h3">
          <bdi>{name}</bdi>
        </h2>
        <p className="text-muted">
          {joinFacts([
            name !== SMS_PROVIDERS[provider].name && SMS_PROVIDERS[provider].name,
            enabled ? t('Sending enabled') : t('Sending disabled'),
            settings?.enabled ? t('Receiving enabled') : t('Receiving disabled'),
            verifiedAt && !isShut ? t('Verified') : t('Needs verification'),
          ])}
        </p>
        {!!accountName && (
          <p className="text-muted">
            <bdi dir="ltr" className="break-all">
              {accountName}
            </bdi>
          </p>
        )}
        {allowedSenderLines.length > 0 && (
          <p>
            <bdi dir="ltr">{allowedSenderLines.join(' · ')}</bdi>
          </p>
        )}
        {balance && (
          <p className="text-muted">
            {t('Balance at verification')}: <PanelBalance balance={balance} /> · <CrmTime value={balance.checkedAt} />
          </p>
        )}
      </div>
      {isShut && (
        <Notice tone="danger">
          {t('The provider does not let us in any more. Enter what opens the account again.')}
        </Notice>
      )}
      {settings?.lastErrorCode === 'PRINCIPAL_LOST_ACCESS' && (
        <Notice>
          {t('Receiving has paused: whoever turned it on no longer looks after the panels. Turn it on again.')}
        </Notice>
      )}
      {!!problem && <Notice tone="danger">{localizeUiError(problem)}</Notice>}
      {canManage && (
        <div className="flex flex-wrap gap-sm">
          {isShut ? (
            <Button size="sm" onClick={() => openPanelConnection({ panel, isRenewed: true })}>
              {t('Replace credentials')}
            </Button>
          ) : (
            !enabled && (
              <Button size="sm" onClick={() => openPanelConnection({ panel })}>
                {t('Finish connection')}
              </Button>
            )
          )}
          <Button size="sm" variant="outline" onClick={() => openReceiving({ panel, settings })}>
            {t('Automatic receiving')}
          </Button>
          <Button size="sm" variant="outline" onClick={() => openPanelEditor({ panel })}>
            {t('Configure')}
          </Button>
          {SMS_PROVIDERS[provider].phonebooks && !isShut && (
            <Button size="sm" variant="outline" onClick={() => openPhonebookGroups({ panel })}>
              {t('Phonebook groups')}
            </Button>
          )}
          <Button size="sm" variant="outline" onClick={() => openSmsOperations({ panel })}>
            {t('SMS operations and limits')}
          </Button>
          <Button size="sm" variant="ghost" busy={isVerifying} onClick={() => void verify()}>
            {isVerifying ? t('Verifying…') : t('Verify connection')}
          </Button>
        </div>
      )}
    </li>
  )
}
