import { workspace } from '#client/core/data/workspaces.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type MemberDirectoryEntry, mergeMemberDirectory, type PersonRecord } from '#common/people/memberDirectory.ts'

interface DirectoryOptions {
  client?: { workspace: Pick<typeof workspace, 'getMemberDirectory'> }
  workspaceId: string | null | undefined
  currentUser?: PersonRecord | null
  ownerEmail?: string
  /** Asks the server even if the answer is known. */
  fresh?: boolean
}

export interface LoadedDirectory {
  /** Also the people of partners who take part in something here. */
  members: MemberDirectoryEntry[]
  /** Those of the workspace itself, for what concerns nobody else. */
  colleagues: MemberDirectoryEntry[]
  /** Also those who have left: their names stay on their work. */
  everybody: MemberDirectoryEntry[]
  teams: RecordOf<'Team'>[]
}

/** Who is in a workspace, for what runs outside of screens. Those read it through `useMemberDirectory`. */
export async function loadMemberDirectory({
  client = { workspace },
  workspaceId,
  currentUser,
  ownerEmail,
  fresh = false,
}: DirectoryOptions): Promise<LoadedDirectory> {
  if (!workspaceId) return { members: [], colleagues: [], everybody: [], teams: [] }
  const { members, teams } = await client.workspace.getMemberDirectory(workspaceId, { fresh, includeInactive: true })
  const left = members.filter(({ status }) => status === 'deactivated')
  const hasLeft = new Set(left.map(({ email }) => email))
  const here = mergeMemberDirectory({
    workspaceMemberships: members,
    users: members,
    teams,
    currentUser,
    ownerEmail,
  }).filter(({ email }) => !hasLeft.has(email)) // they may still stand in a team
  const gone = mergeMemberDirectory({ memberships: left.map(person => ({ ...person, status: 'active' })), users: left })
  const colleagues = here.filter(({ is_interaction_member }) => !is_interaction_member)
  return { members: here, colleagues, everybody: [...here, ...gone], teams }
}

export const loadWorkspaceMembers = async (options: DirectoryOptions) => (await loadMemberDirectory(options)).members
