import { isSame } from '#common/core/isSame.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import { EMAIL_ERRORS, type EmailErrorCode } from '#common/email/errorCodes.ts'
import { receivingId } from '#common/email/ids.ts'
import type { FolderReceiveProgress } from '#common/email/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { localize } from '#server/core/text/defineCopy.ts'
import { textIn } from '#server/email/receiving/copy.ts'
import { recordsIn } from '#server/email/receiving/storeMails.ts'
import { tellMailboxManagers } from '#server/email/setup/tellMailboxManagers.ts'
import type { MailboxPlace } from '#server/email/shared/withMailbox.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

type Receiving = RecordOf<'MailboxReceiving'>

const MINUTE_MS = 60_000
/** How often a mailbox is looked at by itself. After failures it waits longer each time, up to three hours. */
const EVERY_MINUTES = 5
const MOST_MINUTES = 180

const inMinutes = (minutes: number) => new Date(Date.now() + minutes * MINUTE_MS).toISOString()

/** How it goes with a mailbox, or nothing if it was never received. */
export const findReceiving = async (c: Changing, place: MailboxPlace): Promise<Receiving | undefined> =>
  (await recordsIn(c, place).list('MailboxReceiving', { query: { id: receivingId(place.connectionId) } }))[0]

/** Notes how far a folder is. What others note of it at the same moment stays. */
export const noteFolder = (c: Changing, place: MailboxPlace, path: string, progress: Partial<FolderReceiveProgress>) =>
  recordsIn(c, place).update('MailboxReceiving', receivingId(place.connectionId), ({ folders }) => {
    const next = folders.map(each => (each.path === path ? { ...each, ...progress } : each))
    return isSame(next, folders) ? {} : { folders: next }
  })

/** After a look at one folder alone, the others are due when they were. */
export async function noteSuccess(c: Changing, place: MailboxPlace, path?: string) {
  const lastCompletedAt = new Date().toISOString()
  const next = inMinutes(EVERY_MINUTES)
  await recordsIn(c, place).update('MailboxReceiving', receivingId(place.connectionId), ({ state, nextDueAt }) => ({
    ...(state !== 'DISABLED' && { state: 'READY' as const }),
    code: null,
    failures: 0,
    lastCompletedAt,
    nextDueAt: path && (nextDueAt ?? '') < next ? nextDueAt : next,
  }))
}

/** A refused password waits for somebody who knows the right one, and who hears of it. All else is tried again. */
export async function noteFailure(c: Changing, place: MailboxPlace, code: EmailErrorCode) {
  const before = await findReceiving(c, place)
  const { state } = await recordsIn(c, place).update(
    'MailboxReceiving',
    receivingId(place.connectionId),
    ({ failures = 0, state }): Partial<Records['MailboxReceiving']> => {
      if (state === 'DISABLED') return {}
      if (code === 'EMAIL_REFUSED') return { state: 'PAUSED', code, nextDueAt: null }
      const minutes = Math.min(EVERY_MINUTES * 2 ** failures, MOST_MINUTES)
      return { state: 'BACKOFF', code, failures: failures + 1, nextDueAt: inMinutes(minutes) }
    },
  )
  if (state !== 'PAUSED' || before?.state === state) return
  const mailbox = await recordsIn(c, place).get('MailboxConnection', place.connectionId)
  await tellMailboxManagers(c, place.workspace, mailbox, {
    type: 'MAILBOX_PAUSED',
    title: inEachLanguage(language => textIn(language)('{0} receives no more email', mailbox.address)),
    message: inEachLanguage(language => localize(EMAIL_ERRORS[code][0], language)),
  })
}

/** The folders that are to be received, with how far each is. */
export const chosenFolders = (
  { selectedFolders = [] }: Pick<Records['MailboxConnection'], 'selectedFolders'>,
  folders: readonly FolderReceiveProgress[] = [],
) =>
  selectedFolders.map(
    (path): FolderReceiveProgress => folders.find(each => each.path === path) ?? { path, state: 'READY' },
  )
