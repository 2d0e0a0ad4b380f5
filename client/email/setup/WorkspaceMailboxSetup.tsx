import '#client/email/setup/setup.css'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/email/setup/copy.ts'
import { useMailboxConnections, verifyMailboxConnection } from '#client/email/setup/data.ts'
import { MailboxConnectionCard, type MailboxStep } from '#client/email/setup/MailboxConnectionCard.tsx'
import { MailboxConnectionEditor } from '#client/email/setup/MailboxConnectionEditor.tsx'
import { MailboxDisconnectDialog } from '#client/email/setup/MailboxDisconnectDialog.tsx'
import { SenderVerificationDialog } from '#client/email/setup/SenderVerificationDialog.tsx'
import { SendingAliasesDialog } from '#client/email/setup/SendingAliasesDialog.tsx'
import { useMailSignInReturn } from '#client/email/setup/useMailSignInReturn.ts'
import { openReceiveSettings } from '#client/email/shared/openReceiveSettings.ts'
import { openReceivingFolders } from '#client/email/shared/openReceivingFolders.ts'
import { RiridaMailPlus } from '#client/ui/icons/RiridaMailPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import type { OneMailbox, ShownMailbox } from '#common/email/setup/functions.ts'

type Opened = { what: Exclude<MailboxStep, 'CHECK' | 'FOLDERS' | 'RECEIVING'>; mailbox: ShownMailbox } | { what: 'NEW' }

/** Every mailbox that the person may set up, each with the one thing that it needs next. */
export default function WorkspaceMailboxSetup({ eyebrow }: { eyebrow?: ReactNode }) {
  const t = useText()
  const { answer, error, reload } = useMailboxConnections()
  const [address, setAddress] = useSearchParams()
  const [opened, setOpened] = useState<Opened>()
  const [checking, setChecking] = useState<string>()
  const [problem, setProblem] = useState<{ id: string; error: unknown }>()
  const isChecking = useRef(false)

  const close = () => setOpened(undefined)
  // The address forgets it before the dialog opens: on phones the way back closes that, and then leads to the page before.
  const isAsked = address.has('new')
  if (isAsked && opened?.what !== 'NEW') setOpened({ what: 'NEW' })
  const shown = isAsked ? undefined : opened
  useEffect(() => {
    if (!isAsked) return
    const rest = new URLSearchParams(address)
    rest.delete('new')
    setAddress(rest, { replace: true })
  }, [isAsked, address, setAddress])

  async function check(mailbox: OneMailbox) {
    if (isChecking.current) return
    const id = mailbox.connection_id
    isChecking.current = true
    setChecking(id)
    setProblem(undefined)
    try {
      const { isPaused } = await verifyMailboxConnection(mailbox)
      if (isPaused) openReceiveSettings({ mailboxId: id, onSaved: reload })
    } catch (error) {
      setProblem({ id, error })
    }
    isChecking.current = false
    setChecking(undefined)
    reload()
  }
  /** What was entered is tried at once. */
  function follow(mailbox: OneMailbox, isChanged = true) {
    reload()
    if (isChanged) void check(mailbox)
  }
  useMailSignInReturn(follow)

  // Most people may: the button keeps its place until that is known.
  const mayConnect = answer ? answer.canConnectPersonal || answer.canConnectShared : !error
  const current = shown && 'mailbox' in shown ? answer?.items.find(({ id }) => id === shown.mailbox.id) : undefined
  return (
    <div className="mailbox-setup">
      <AppPageHeader
        eyebrow={eyebrow ?? t('Email')}
        title={t('Mailbox connections')}
        actions={
          <>
            <Button variant="ghost" asChild>
              <Link to="/Settings?section=email">{t('Reading and writing')}</Link>
            </Button>
            {mayConnect && (
              <Button variant="outline" disabled={!answer} onClick={() => setOpened({ what: 'NEW' })}>
                <RiridaMailPlus size={16} />
                {t('Connect mailbox')}
              </Button>
            )}
          </>
        }
      />
      <div className="mailbox-connections">
        {!answer && !error && <Skeleton className="h-row" />}
        {!answer && <ErrorNotice error={error} onRetry={reload} />}
        {answer?.items.map(mailbox => (
          <MailboxConnectionCard
            key={mailbox.id}
            mailbox={mailbox}
            providers={answer.providers}
            isChecking={checking === mailbox.id}
            isBusy={!!checking}
            problem={problem?.id === mailbox.id ? localizeUiError(problem.error) : undefined}
            onStep={step => {
              if (step === 'CHECK') void check({ connection_id: mailbox.id, revision: mailbox.revision })
              else if (step === 'FOLDERS') openReceivingFolders({ mailbox, onSaved: reload })
              else if (step === 'RECEIVING') openReceiveSettings({ mailboxId: mailbox.id, onSaved: reload })
              else setOpened({ what: step, mailbox })
            }}
          />
        ))}
        {answer && !answer.items.length && (
          <AppEmptyState
            title={mayConnect ? t('Connect your first mailbox') : t('Connection access is not enabled')}
            description={
              mayConnect
                ? t(
                    'Use the email account and server settings supplied by your provider. Ririda checks the connection after saving your credentials.',
                  )
                : t(
                    'Ask your workspace administrator to enable connecting your own mailbox or managing shared connections.',
                  )
            }
          />
        )}
      </div>
      {answer && shown?.what === 'NEW' && <MailboxConnectionEditor options={answer} onClose={close} onSaved={follow} />}
      {answer && shown?.what === 'CONFIGURE' && (
        <MailboxConnectionEditor
          mailbox={shown.mailbox}
          current={current}
          options={answer}
          onClose={close}
          onSaved={follow}
        />
      )}
      {shown?.what === 'SENDER' && (
        <SenderVerificationDialog
          mailbox={current ?? shown.mailbox}
          deliveryConfigured={!!answer?.deliveryConfigured}
          reload={reload}
          onClose={close}
        />
      )}
      {shown?.what === 'ALIASES' && <SendingAliasesDialog mailbox={shown.mailbox} onClose={close} />}
      {shown?.what === 'DISCONNECT' && <MailboxDisconnectDialog mailbox={shown.mailbox} onClose={close} />}
    </div>
  )
}
