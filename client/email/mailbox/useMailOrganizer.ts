/*
 * Builds the list of actions for mails and carries out the one that is chosen. The id of an action
 * ties the two together: `run` hands `SERVER:` ids to useServerActions, turns `LABEL:` ids into an
 * added label, and looks up the others in `changes`. The last two kinds end in `change`, which
 * saves under the account that is signed in.
 */
import { useCallback, useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useServerActions } from '#client/email/actions/useServerActions.ts'
import { useText } from '#client/email/mailbox/copy.ts'
import { organizeMail } from '#client/email/mailbox/data.ts'
import type { ListedMail } from '#client/email/mailbox/useMail.ts'
import type { BulkAction } from '#client/email/shared/list/MessageTable.tsx'
import { buildServerActionRequest, type ServerMessageAction } from '#client/email/shared/list/serverActions.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaAlarm } from '#client/ui/icons/RiridaAlarm.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaBan } from '#client/ui/icons/RiridaBan.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaMailOpen } from '#client/ui/icons/RiridaMailOpen.ts'
import { RiridaPlainInbox } from '#client/ui/icons/RiridaPlainInbox.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaVolume } from '#client/ui/icons/RiridaVolume.ts'
import { RiridaVolumeOff } from '#client/ui/icons/RiridaVolumeOff.ts'
import type { MailChange } from '#common/email/mailbox/functions.ts'
import { MAILS_AT_ONCE } from '#common/email/mailbox/records.ts'

const HOUR_MS = 3_600_000

/** What each action changes for the person alone. */
const changes: Record<string, () => MailChange> = {
  STAR: () => ({ starred: true }),
  UNSTAR: () => ({ starred: false }),
  // The entries are functions so that the time is worked out when the action runs: at 10:00 UTC
  // this gives 11:00 as an ISO string. A plain value would keep the hour after the module was
  // loaded.
  SNOOZE: () => ({ snoozedUntil: new Date(Date.now() + HOUR_MS).toISOString() }),
  UNSNOOZE: () => ({ snoozedUntil: null }),
  MUTE: () => ({ muted: true }),
  UNMUTE: () => ({ muted: false }),
  // Sets the whole list of labels, where a `LABEL:` action names just the one to add.
  CLEAR_LABELS: () => ({ labelIds: [] }),
}
/**
 * Put before the id of a label to make the id of its action, and cut off again in `run`: label
 * `a1` travels as `LABEL:a1`.
 */
const LABEL = 'LABEL:'

/** What somebody can do with mails of a mailbox: keep order for themselves, and on the server for all its people. */
export function useMailOrganizer(connectionId: string) {
  const t = useText()
  const runOnServer = useServerActions(connectionId)
  // Needs somebody to be signed in. Without a user, this throws while rendering.
  const account = useAuth().user!.id
  const { records: labels } = useRecords('MailLabel', { query: { connectionId }, sort: 'name', limit: 500 })

  const change = useCallback(
    (mails: readonly ListedMail[], what: MailChange) =>
      attempt(() => organizeMail(mails, account, what), { failed: t('The change was not saved') }),
    [account, t],
  )
  const run = useCallback(
    (action: string, mails: readonly ListedMail[]) => {
      // The prefixes are tried before the table, and an id that fits none of the three does
      // nothing. So a new entry in `actions` needs its counterpart here or in `changes`.
      if (action.startsWith('SERVER:')) {
        const items = []
        // Each request is built from at most MAILS_AT_ONCE mails. If that were 100, then 250 mails
        // would make parts of 100, 100 and 50.
        for (let at = 0; at < mails.length; at += MAILS_AT_ONCE) {
          const part = mails.slice(at, at + MAILS_AT_ONCE)
          const request = buildServerActionRequest(action as ServerMessageAction, part, connectionId)
          // A part without a request adds nothing, so there may be fewer items than mails, or
          // none.
          items.push(...(request?.items ?? []))
        }
        // Called once with the items of all parts, so one choice stays one action however many
        // mails it covers.
        runOnServer({ action: action as ServerMessageAction, items })
      } else if (action.startsWith(LABEL)) void change(mails, { addLabelId: action.slice(LABEL.length) })
      else if (changes[action]) void change(mails, changes[action]())
    },
    [change, connectionId, runOnServer],
  )

  const actions = useMemo<BulkAction[]>(
    () => [
      { id: 'SERVER:ARCHIVE', label: t('Archive on server'), icon: RiridaArchive, isQuick: true },
      { id: 'SERVER:READ', label: t('Mark read on server'), icon: RiridaMailOpen, isQuick: true },
      { id: 'SERVER:TRASH', label: t('Move to Trash'), icon: RiridaTrash, isQuick: true },
      { id: 'SERVER:UNREAD', label: t('Mark unread on server'), icon: RiridaMail },
      { id: 'SERVER:MOVE', label: t('Move or copy'), icon: RiridaFolder },
      { id: 'SERVER:SPAM', label: t('Move to Spam'), icon: RiridaBan },
      { id: 'SERVER:INBOX', label: t('Move to Inbox'), icon: RiridaPlainInbox },
      { id: 'STAR', label: t('Add star'), icon: RiridaStar },
      { id: 'UNSTAR', label: t('Remove star'), icon: RiridaStar },
      { id: 'SNOOZE', label: t('Snooze for one hour'), icon: RiridaAlarm },
      { id: 'UNSNOOZE', label: t('Remove snooze'), icon: RiridaClock },
      { id: 'MUTE', label: t('Mute'), icon: RiridaVolumeOff },
      { id: 'UNMUTE', label: t('Unmute'), icon: RiridaVolume },
      ...labels.map(({ id, name }) => ({ id: LABEL + id, label: t('Label: {0}', name), icon: RiridaTag })),
      ...(labels.length ? [{ id: 'CLEAR_LABELS', label: t('Remove labels'), icon: RiridaTag }] : []),
    ],
    [labels, t],
  )
  // With `change`, a caller can save what no action stands for, such as a snooze of another
  // length, and get the same message on failure.
  return { labels, actions, run, change }
}
