import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import {
  findWhoLoses,
  handOverSpace,
  openToWorkspace,
  readSharing,
  removeAllAccess,
  shareWith,
} from '#client/sharing/data.ts'
import type { Level } from '#common/access/reach.ts'
import type { Kind } from '#common/core/records.ts'
import type { Holder, Principal, SharedItem, Sharing } from '#common/sharing/functions.ts'
import { isAdded } from '#common/sharing/isAdded.ts'

const decisive: Kind[] = ['EntityAccess', 'ListOverride', 'WorkspaceMembership', 'Team']

const isSame = (one: Principal, other: Principal) =>
  one.type === other.type && one.id.toLowerCase() === other.id.toLowerCase()

/** Who reaches an item, with what this person and others change meanwhile. Nothing can be changed before that is known. */
export function createSharing(item: SharedItem) {
  /** One after the other, since each answer says all. */
  let last: Promise<unknown> = Promise.resolve()
  let waiting = 0
  const live = createLiveAnswer(
    () => readSharing({ ...item, __fresh: true }),
    ({ entity, id }) => !waiting && (decisive.includes(entity) || id === item.id),
  )

  /** Shows at once what will probably come of it. If the server refuses, what it holds shows again. */
  async function change(expected: Partial<Sharing>, work: () => Promise<Sharing>) {
    const { answer: known } = live.getSnapshot()
    if (!known) return
    waiting++
    live.show({ answer: { ...known, ...expected } })
    const changed = last.catch(() => {}).then(work)
    last = changed
    try {
      const answer = await changed
      if (waiting === 1) live.show({ answer })
    } catch (error) {
      live.reload()
      throw error
    } finally {
      waiting--
    }
  }

  return {
    ...live,

    /** Lets somebody in, changes how far they get, or without a level takes their access away. */
    share(
      { type, id }: Principal,
      level: Level | null,
      { most, keepsOpen }: { most?: Level; keepsOpen?: boolean } = {},
    ) {
      const { holders = [] } = live.getSnapshot().answer ?? {}
      const who = { type, id }
      const held = holders.find(each => isSame(each, who))
      const next: Holder[] = level
        ? [{ ...who, isKept: false, most, ...held, from: undefined, level: most ?? level }]
        : []
      const expected = held ? holders.flatMap(each => (each === held ? next : [each])) : [...holders, ...next]
      return change({ holders: expected }, () => shareWith({ ...item, who, level, keepsOpen }))
    },

    whoLoses: (who: Principal) => findWhoLoses({ ...item, who }),

    /** Makes a space somebody else's. */
    handOver: (email: string) => change({}, () => handOverSpace({ id: item.id, email })),

    removeAll: () =>
      change({ holders: live.getSnapshot().answer?.holders.filter(holder => !isAdded(holder)) }, () =>
        removeAllAccess(item),
      ),

    open: (isOpen: boolean) => change({ isOpen }, () => openToWorkspace({ ...item, isOpen })),
  }
}
