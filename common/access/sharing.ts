import {
  effectiveAccess,
  type ListedPerson,
  listedPeople,
  type ListedTeam,
  type SharedRecord,
  type StoredGrant,
} from '#common/access/effectiveAccess.ts'
import { normalizeEmail, normalizeEmails, normalizePrincipalType, principalKey } from '#common/access/principals.ts'
import type { Level } from '#common/access/reach.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

interface Choice {
  value: Level
  label: string
  labelFa: string
  labelTr: string
}

const view: Choice = { value: 'VIEW', label: 'Can view', labelFa: 'مشاهده', labelTr: 'Görüntüleyebilir' }
const comment: Choice = { value: 'COMMENT', label: 'Can comment', labelFa: 'ثبت نظر', labelTr: 'Yorum yapabilir' }
const fullEdit = { label: 'Full edit', labelFa: 'ویرایش کامل', labelTr: 'Tam düzenleme' }

/** What people choose from when they share a folder, a list or something smaller. */
export const ACCESS_LEVELS: readonly Choice[] = [
  view,
  comment,
  { value: 'EDIT', label: 'Can edit', labelFa: 'ویرایش', labelTr: 'Düzenleyebilir' },
  { value: 'MANAGE', ...fullEdit },
]

/** A space knows no level above editing. */
export const SPACE_ACCESS_LEVELS: readonly Choice[] = [view, comment, { value: 'EDIT', ...fullEdit }]

export function normalizeSpaceAccessLevel(level: string | null | undefined) {
  const wanted = (level ?? '').trim().toUpperCase()
  return (['VIEW', 'COMMENT'] as const).find(each => each === wanted) ?? 'EDIT'
}

export function accessLevelLabel(level: string | null | undefined, language: Language) {
  const choice = SPACE_ACCESS_LEVELS.find(({ value }) => value === normalizeSpaceAccessLevel(level))!
  return pickLanguageText(language, choice.label, choice.labelFa, choice.labelTr)
}

/** How a grant was made, by the kind of what it is on. */
export const GRANT_SOURCE_BY_KIND: Readonly<Record<string, string>> = {
  Folder: 'direct_folder_share',
  List: 'direct_list_share',
  Task: 'direct_task_share',
}
/** What somebody may open for an hour is said to come from there. */
export const FOR_AN_HOUR = 'access_request'
export const grantSourceOf = (kind: string) => GRANT_SOURCE_BY_KIND[kind] ?? 'direct_resource_share'

interface KindDescriptor {
  key: string
  label: string
  labelFa: string
  labelTr: string
}

const folder: KindDescriptor = { key: 'folder', label: 'Folder', labelFa: 'پوشه', labelTr: 'Klasör' }

/** What the header of the sharing dialog says of a kind. */
export const RESOURCE_KIND_DESCRIPTORS: Readonly<Record<string, KindDescriptor>> = {
  Space: { key: 'space', label: 'Space', labelFa: 'فضا', labelTr: 'Alan' },
  Folder: folder,
  List: { key: 'list', label: 'List', labelFa: 'لیست', labelTr: 'Liste' },
  Task: { key: 'task', label: 'Task', labelFa: 'تسک', labelTr: 'Görev' },
  DocumentLibrary: { key: 'library', label: 'Library', labelFa: 'کتابخانه', labelTr: 'Kitaplık' },
  DocumentFolder: folder,
  DocumentEntry: { key: 'file', label: 'File', labelFa: 'فایل', labelTr: 'Dosya' },
  Doc: { key: 'doc', label: 'Document', labelFa: 'سند', labelTr: 'Belge' },
  Canvas: { key: 'canvas', label: 'Board', labelFa: 'برد', labelTr: 'Pano' },
}

/** The word for a kind everywhere else. */
export function resourceKindLabel(kind: string | null | undefined, language: Language) {
  if (kind === 'View') return pickLanguageText(language, 'Arrangement', 'چیدمان', 'Düzen')
  const known = RESOURCE_KIND_DESCRIPTORS[kind ?? '']
  if (known) return pickLanguageText(language, known.label, known.labelFa, known.labelTr)
  return kind || pickLanguageText(language, 'Item', 'مورد', 'Öğe')
}

const pages: Record<string, string> = {
  Space: 'SpaceDetail?space_id=',
  Folder: 'SpaceDetail?folder_id=',
  List: 'ListView?list_id=',
  Task: 'TaskPermalink?task_id=',
  View: 'ListView?arrangement=',
  DocumentLibrary: 'Documents?node=',
  DocumentFolder: 'Documents?node=',
  DocumentEntry: 'Documents?file=',
  Doc: 'Docs?doc_id=',
  Canvas: 'Canvases?canvas_id=',
}

/** Where something that was shared opens, on the host of the tasks app. */
export const defaultResourcePath = (kind: string | null | undefined, id: string) =>
  `/${pages[kind ?? ''] ?? `${kind || 'Item'}?id=`}${encodeURIComponent(id)}`

/** The members of a resource as they are stored: whoever makes something private stays in it. */
export function privateMemberEmails(
  resource: { is_private?: boolean | null },
  currentEmail: string | null | undefined,
  emails: readonly unknown[] | null | undefined,
) {
  const members = normalizeEmails(emails)
  const own = normalizeEmail(currentEmail)
  return resource.is_private && own && !members.includes(own) ? [own, ...members] : members
}

const recipientLists = ['allowed_user_emails', 'shared_with_emails', 'guest_emails'] as const
type RecipientLists = Record<(typeof recipientLists)[number], string[]>

/** The lists of those who may see a task and nothing around it, without this person. */
export function withoutTaskRecipient(
  task: { [List in keyof RecipientLists]?: readonly string[] | null },
  email: string | null | undefined,
) {
  const without = (emails: readonly string[] | null | undefined) =>
    normalizeEmails(emails).filter(each => each !== normalizeEmail(email))
  return Object.fromEntries(recipientLists.map(list => [list, without(task[list])])) as RecipientLists
}

/** The lists of those whom a task names, and who may read it wherever it lies. Being assigned or following is enough. */
export const taskReaderLists = ['assignee_emails', 'followers', ...recipientLists] as const

type TaskReaders = { [List in (typeof taskReaderLists)[number]]?: readonly string[] | null }

export const taskReaderEmails = (task: TaskReaders) =>
  normalizeEmails(taskReaderLists.flatMap(list => task[list] ?? []))

export const taskReaders = (task: TaskReaders) => taskReaderEmails(task).map(email => principalKey('USER', email))

/** Somebody whom one can share with. */
export interface ShareDirectoryEntry {
  id: string
  email: string
  user_email: string
  role_id: string
  role: unknown
  role_name: string
  member_type: string
  avatar_url: string
  full_name: string
}

/** A person in one of the many shapes in which they come. */
interface AnyPerson extends ListedPerson {
  id?: string | null
  full_name?: string | null
  role?: unknown
  role_name?: string | null
  avatar_url?: string | null
  photo_url?: string | null
  image?: string | null
}

const emailOf = (person: ListedPerson) => normalizeEmail(person.email) || normalizeEmail(person.user_email)

/** The first name that one of these records holds, or else the address. */
const nameOf = (email: string, ...people: object[]) =>
  people.map(person => userDisplayName(person, email)).find(name => name !== email) ?? email

const byName = (one: ShareDirectoryEntry, other: ShareDirectoryEntry) =>
  (one.full_name || one.email).localeCompare(other.full_name || other.email)

/** Everybody once, with role and name from whichever record has them. */
export function buildShareDirectory(
  workspaceUsers: readonly AnyPerson[],
  memberships: readonly AnyPerson[],
  users: readonly AnyPerson[],
): ShareDirectoryEntry[] {
  const accounts = new Map<string, AnyPerson>()
  for (const user of users) accounts.set(emailOf(user), user)
  const entries = new Map<string, ShareDirectoryEntry>()
  for (const person of [...memberships, ...workspaceUsers, ...users]) {
    const email = emailOf(person)
    if (!email || entries.has(email)) continue
    const account = accounts.get(email) ?? {}
    entries.set(email, {
      id: account.id || person.id || email,
      email,
      user_email: email,
      role_id: person.role_id || account.role_id || '',
      role: person.role || account.role || '',
      role_name: person.role_name || account.role_name || '',
      member_type: person.member_type || account.member_type || '',
      avatar_url: account.avatar_url || account.photo_url || account.image || person.avatar_url || '',
      full_name: nameOf(email, account, person),
    })
  }
  return [...entries.values()].toSorted(byName)
}

/** Somebody who reaches a list because of what it lies in. */
export interface InheritedShareEntry extends AnyPerson {
  email: string
  full_name: string
  access_level: Level
  inherited_access: true
  access_origin: 'FOLDER' | 'SPACE'
}

interface SpacePerson extends AnyPerson {
  has_access?: boolean | null
  access_level?: string | null
}

/** What the screens read about that in which a list lies. */
export interface ParentAccess {
  /** The list takes over the people of a private folder or space. */
  inheritsPrivateParent: boolean
  /** The folder with its grants, if there is one. */
  folder?: SharedRecord | null
  accesses?: readonly StoredGrant[]
  /** Who reaches the space, as the server tells it. */
  spaceSharing?: {
    space?: { is_private?: boolean | null } | null
    workspace_access?: boolean | null
    workspace_people?: readonly SpacePerson[]
    people?: readonly SpacePerson[]
  } | null
}

/**
 * Who reaches a list because of the private folder or space in which it lies, by e-mail. `leftOut` are those whom the
 * list itself denies.
 */
export function inheritedShareAccess(
  parent: ParentAccess,
  directory: readonly ShareDirectoryEntry[],
  teams: readonly ListedTeam[],
  leftOut: readonly string[],
): Map<string, InheritedShareEntry> {
  if (!parent.inheritsPrivateParent) return new Map()
  const { folder, accesses = [], spaceSharing } = parent
  const inSpace = new Map<string, SpacePerson>()
  const { workspace_people = [], people = [] } = spaceSharing ?? {}
  for (const person of [...workspace_people.filter(each => each.has_access), ...people]) {
    const earlier = inSpace.get(emailOf(person))
    inSpace.set(emailOf(person), {
      ...earlier,
      ...person,
      avatar_url: person.avatar_url || earlier?.avatar_url || '',
      access_level: person.access_level || earlier?.access_level || 'VIEW',
    })
  }

  const known = new Map(directory.map(entry => [entry.email, entry]))
  const named = accesses.filter(({ principal_type }) => normalizePrincipalType(principal_type) === 'USER')
  const emails = normalizeEmails([
    ...known.keys(),
    ...inSpace.keys(),
    ...(folder?.member_emails ?? []),
    ...named.map(({ principal_id }) => principal_id),
  ])
  const everybody = listedPeople(
    emails.map(email => ({ ...known.get(email), email })),
    teams,
  )

  const isSpaceOpen = spaceSharing?.workspace_access ?? spaceSharing?.space?.is_private === false
  const space = { id: 'space', is_private: !isSpaceOpen }
  const spaceGrants = [...inSpace].map(([principal_id, { access_level }]) => ({
    entity_id: space.id,
    principal_id,
    access_level,
  }))
  const line = folder ? [space, folder] : [space]
  const levels = effectiveAccess(line, [...spaceGrants, ...accesses], everybody)
  const ofFolder = effectiveAccess([{ ...space, is_private: true }, ...line.slice(1)], accesses, everybody)

  for (const email of normalizeEmails(leftOut)) levels.delete(email)
  return new Map(
    [...levels].map(([email, access_level]) => {
      const [inDirectory, person] = [known.get(email), inSpace.get(email)]
      const entry: InheritedShareEntry = {
        ...inDirectory,
        ...person,
        email,
        user_email: email,
        full_name: nameOf(email, person ?? {}, inDirectory ?? {}),
        access_level,
        inherited_access: true,
        access_origin: ofFolder.has(email) ? 'FOLDER' : 'SPACE',
      }
      return [email, entry]
    }),
  )
}
