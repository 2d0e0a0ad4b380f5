import type { Level } from '#common/access/reach.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { AskedAccess } from '#common/sharing/records.ts'
import type { SHARED_KINDS } from '#common/sharing/sharedKinds.ts'

/** What people open to others. */
export type SharedKind = (typeof SHARED_KINDS)[number]
/** What others lie in. */
export type SharedPlace = Exclude<SharedKind, 'View' | 'DocumentEntry' | 'Doc' | 'Canvas'>

export interface SharedItem {
  kind: SharedKind
  id: string
}

/** Somebody, or several people at once. */
export interface Principal {
  type: 'USER' | 'TEAM' | 'ROLE'
  /** An address, or the id of the team or role. */
  id: string
}

/** Somebody who reaches an item, and how far. */
export interface Holder extends Principal {
  level: Level
  /** What their role lets them do at most with what is shared with them. Nothing more is offered. */
  most?: Level
  /** What lets them in, if not the item itself: the place around it, or that they are assigned to the task or follow it. */
  from?: SharedPlace | 'involvement'
  /** They are invited to the workspace, and have not come yet. */
  isInvited?: boolean
  /** The space is theirs. */
  owns?: boolean
  /** Nobody takes it away here: the owner's, the caller's own, and that of the people who work on a task. */
  isKept: boolean
}

/** Who reaches an item. */
export interface Sharing {
  /** All who belong to the workspace do. Then only others and those who were let in by name are listed. */
  isOpen: boolean
  /** What around it is private: the item takes over its people, and can not be open itself. */
  privateParent: SharedPlace | null
  /** It has people of its own although what is around it is private too: opened, it would take over those. */
  isWithinPrivate?: boolean
  /** Whether the caller decides about it. */
  canManage: boolean
  holders: Holder[]
}

/** How far the caller gets on an item, for screens that offer no more than that. */
export const readOwnLevel = read<(input: SharedItem) => Level>()

/** The lists that the caller sees and may put nothing into, by their ids. */
export const findReadOnlyLists = read<(input: { workspace_id?: string }) => string[]>()

/** The tasks that others have shared with a team or the role of the caller, by their ids. */
export const findSharedWithGroups = read<(input: { workspace_id?: string }) => string[]>()

export const readSharing = read<(input: SharedItem) => Sharing>({ staleIfError: false })

/** The addresses of all who can open the item, as far as the caller may know them. */
export const listReaders = read<(input: SharedItem) => string[]>()

/**
 * Lets somebody in, or changes how far they get. Without a level, it takes their access away. What is open to everybody is then
 * for those alone who are listed, unless it is to stay open.
 */
export const shareWith = change<
  (input: SharedItem & { who: Principal; level: Level | null; keepsOpen?: boolean }) => Sharing
>({ cooldownMs: 0 })

/** Who could no longer open an item if it were for those who are listed, and for one more. `people` are the first of them. */
export const findWhoLoses = read<(input: SharedItem & { who: Principal }) => { count: number; people: string[] }>({
  isDirect: true,
})

/** Takes away what people, teams and roles were given on an item. The caller stays, and so do those who come from elsewhere. */
export const removeAllAccess = change<(input: SharedItem) => Sharing>({ cooldownMs: 0 })

/** Makes a space somebody else's. Whose it was keeps access. */
export const handOverSpace = change<(input: { id: string; email: string }) => Sharing>({ cooldownMs: 0 })

/** Opens an item to the whole workspace, or leaves it to the people who are listed. */
export const openToWorkspace = change<(input: SharedItem & { isOpen: boolean }) => Sharing>({ cooldownMs: 0 })

/** Asks those who manage an item. Whoever asks learns nothing about it by that, not even whether it is there. */
export const askForAccess =
  change<(input: { kind: SharedKind; item: string; action: AskedAccess }) => RecordOf<'AccessRequest'>>()

/** Answers a request, or takes back what came of it. */
export const decideAccess =
  change<
    (input: { request_id: string; decision: 'ONCE' | 'ALWAYS' | 'DENIED' | 'REVOKED' }) => RecordOf<'ItemAccessRequest'>
  >()

/** Gives a place another name, for whoever was let in by name to change it, whatever their role. */
export const renameItem =
  change<
    (input: { kind: 'Space' | 'Folder' | 'List'; id: string; name: string }) => RecordOf<'Space' | 'Folder' | 'List'>
  >()

/** Begins the hour for which an item was opened to the caller. */
export const beginSession = change<(input: { request_id: string }) => RecordOf<'AccessRequest'>>()
