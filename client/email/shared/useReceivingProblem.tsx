import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/receiving/copy.ts'
import { useReceiveStatus } from '#client/email/receiving/data.ts'
import { describeEmailError } from '#client/email/shared/describeEmailError.ts'
import { openReceiveSettings } from '#client/email/shared/openReceiveSettings.ts'
import { openReceivingFolders } from '#client/email/shared/openReceivingFolders.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

export interface ReceivingProblem {
  title: string
  note?: string
  /** The way on, for those who may go it. */
  action?: ReactNode
}

/** Why a folder gets no new mail, if it gets none. It may still hold what came before. */
export function useReceivingProblem(mailbox: RecordOf<'MailboxConnection'>, folderPath?: string) {
  const { id, disconnectedAt, verifiedFolders = [], selectedFolders = [] } = mailbox
  const t = useText()
  const { language } = useLanguage()
  const navigate = useNavigate()
  const { answer, error } = useReceiveStatus(id)

  function find(): ReceivingProblem | undefined {
    // Among marked mails nobody waits for new ones.
    if (!answer || !folderPath) return
    const { state, code, canConfigure, operatorPaused } = answer
    const way = (label: string, go: () => void) =>
      canConfigure && (
        <Button variant="outline" onClick={go}>
          {label}
        </Button>
      )
    const toConnections = way(
      t('Mailbox connections'),
      () => void navigate(createPageUrl('WorkspaceEmail', { section: 'CONNECTIONS' })),
    )
    const toSettings = way(t('Automatic receive settings'), () => openReceiveSettings({ mailboxId: id }))
    if (disconnectedAt) return { title: t('Disconnected'), action: toConnections }
    if (!selectedFolders.includes(folderPath))
      return {
        title: t('This folder is not received.'),
        action: verifiedFolders.length
          ? way(t('Choose folders to receive'), () => openReceivingFolders({ mailbox }))
          : toConnections,
      }
    if (state === 'PAUSED')
      return {
        title: t('Receiving is paused'),
        note: code ? describeEmailError(code, language) : t('New mail comes in again once somebody resumes it.'),
        action: code ? toConnections : toSettings,
      }
    if (state === 'DISABLED') return { title: t('Automatic receive is off'), action: toSettings }
    if (operatorPaused) return { title: t('Ririda has paused background receiving.') }
  }
  return { problem: find(), isLoading: !answer && !error }
}
