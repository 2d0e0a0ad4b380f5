import { useSyncExternalStore } from 'react'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { getOfflinePack } from '#client/crm/foundation/offline/data.ts'
import { offlineEdits } from '#client/crm/foundation/offline/offlineEdits.ts'
import { LARGEST_PACK_FILE, openOfflinePack, sealOfflinePack } from '#client/crm/foundation/offline/offlinePackFile.ts'
import { createFleetingState } from '#client/crm/foundation/shared/createFleetingState.ts'
import { expectFileDialog, followLeaving } from '#client/crm/foundation/shared/followLeaving.ts'
import { isSame } from '#common/core/isSame.ts'
import type { OfflineEdit, OfflineRecordItem, OfflineRecordPack } from '#common/crm/foundation/offline/offlinePack.ts'

export interface OfflineCopy {
  /** The records that are open. */
  pack?: OfflineRecordPack
  passphrase: string
  isBusy: boolean
  /** The server prepares what opens next. Its answer may never come, so people can open a file meanwhile. */
  isAwaited?: boolean
  problem?: unknown
  /** It was open, or about to be, until the person turned away or its time was over. */
  hasClosed?: boolean
}

const closed: OfflineCopy = { passphrase: '', isBusy: false }
let expiry: ReturnType<typeof setTimeout> | undefined
const { subscribe, getSnapshot, show, reset, begin, work } = createFleetingState(closed, () => clearTimeout(expiry))

function open(pack: OfflineRecordPack) {
  offlineEdits.take(pack.items)
  clearTimeout(expiry)
  expiry = setTimeout(() => reset({ problem: getSnapshot().problem, hasClosed: true }), pack.expiresAt - Date.now())
  show({ pack, passphrase: '', hasClosed: false })
}

function replace(change: (item: OfflineRecordItem) => OfflineRecordItem) {
  const { pack } = getSnapshot()
  if (pack) show({ pack: { ...pack, items: pack.items.map(change) } })
}

/** What a person may not read any more leaves their device. A note that they have written for it is their own. */
function withoutRecord({ id, ...item }: OfflineRecordItem): OfflineRecordItem {
  if (offlineEdits.get(id)?.operation === 'RENAME') offlineEdits.forget(id)
  return { ...item, id, title: '', customerName: '', canEdit: false }
}

/**
 * The records that somebody has taken along, open to be read and changed. They lie in the memory of this page alone, and only
 * for as long as the person looks at them.
 */
export const offlineCopy = {
  subscribe,
  getSnapshot,
  type: (passphrase: string) => show({ passphrase }),

  openFile: (file: File) =>
    work(async () => {
      if (file.size > LARGEST_PACK_FILE) throw new Error('Offline file exceeds limit')
      return openOfflinePack(
        await file.text(),
        getSnapshot().passphrase,
        getAccountId(),
        getActiveWorkspaceId(),
        Date.now(),
      )
    }, open),

  /** Opens what the server prepares, unless the person turns away or opens something else while it does. */
  async receive(prepared: string | Promise<string | undefined>) {
    const [isStill, before] = [begin(), getSnapshot().pack]
    show({ isAwaited: true })
    const pack_id = await prepared
    if (!isStill()) return
    show({ isAwaited: false })
    if (pack_id && getSnapshot().pack === before) await work(() => getOfflinePack({ pack_id, __fresh: true }), open)
  },

  save: () =>
    work(
      async () => {
        const pack = getSnapshot().pack!
        const items = pack.items.map(item => ({ ...item, edit: offlineEdits.get(item.id) }))
        const owner = [getAccountId(), getActiveWorkspaceId()] as const
        const text = await sealOfflinePack({ ...pack, items }, getSnapshot().passphrase, ...owner, Date.now())
        expectFileDialog({ isSaving: true })
        const file = new Blob([text], { type: 'application/json' })
        const { mode } = await downloadBlob(file, 'ririda-records.encrypted.json')
        return mode === 'cancelled' ? undefined : items
      },
      items => {
        if (!items) return
        offlineEdits.markSaved(items)
        show({ passphrase: '' })
      },
    ),

  /** Asks the server whose records these still are. Without an answer all stays as it is. */
  async checkAccess() {
    const isStill = begin()
    try {
      const { items } = await getOfflinePack({ pack_id: getSnapshot().pack!.packId, __fresh: true })
      const known = new Set(items.map(({ id }) => id))
      if (isStill()) replace(item => (known.has(item.id) ? item : withoutRecord(item)))
    } catch (error) {
      if (isStill() && isRefusedAccess(error)) reset({ problem: error })
    }
  },

  /** Shows a record as it is now, beside what the person wants to change of it. */
  renew: (id: string) =>
    work(
      () => getOfflinePack({ pack_id: getSnapshot().pack!.packId, __fresh: true }),
      ({ items }) => {
        const current = items.find(each => each.id === id)
        replace(item => (item.id === id ? (current ?? withoutRecord(item)) : item))
      },
    ),

  /** The server has done this change. What the person has typed meanwhile is another one. */
  finish(done: OfflineRecordItem, edit: OfflineEdit) {
    if (isSame(offlineEdits.get(done.id), edit)) offlineEdits.forget(done.id)
    replace(item => (item.id === done.id ? done : item))
  },

  /** Gives up all that is open, and what was changed of it. */
  clear() {
    offlineEdits.clear()
    reset()
  },
}

export const useOfflineCopy = () => useSyncExternalStore(offlineCopy.subscribe, offlineCopy.getSnapshot)

followLeaving(() => {
  const { hasClosed, isBusy, isAwaited, pack } = getSnapshot()
  reset({ hasClosed: hasClosed || isBusy || isAwaited || !!pack })
})
registerAccountCleanup(() => reset(), { onWorkspaceSwitch: true })
