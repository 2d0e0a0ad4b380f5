import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { memberDirectories } from '#client/ui/people/memberDirectories.ts'
import { NavigationAvatar } from '#client/ui/people/NavigationAvatar.tsx'
import { personAvatarUrl, personName } from '#client/ui/people/personProfile.ts'
import { resolvePresenceStatus } from '#client/ui/people/presence.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { useUserPresence } from '#client/ui/people/useUserPresence.ts'

/** Who of the workspace is there now. */
export default function TeamPresence() {
  const { user } = useAuth()
  const { workspace } = useWorkspaceAccess()
  const { members, isLoading, error } = useMemberDirectory()
  const emails = members.map(({ email }) => email)
  const { presence } = useUserPresence({
    workspaceId: workspace?.id ?? '',
    emails,
    currentUserEmail: user?.email ?? '',
  })
  if (!members.length && (isLoading || error))
    return <UnreadRecords error={error} reload={() => workspace && memberDirectories.open(workspace.id!).refresh()} />
  return (
    <ul>
      {members.map(member => (
        <li key={member.email} className="flex items-center gap-md py-sm">
          <NavigationAvatar
            label={personName(member)}
            avatarUrl={personAvatarUrl(member)}
            presence={
              resolvePresenceStatus(presence[member.email], { isCurrentUser: member.email === user?.email }).isOnline
                ? 'online'
                : 'offline'
            }
          />
          {personName(member)}
        </li>
      ))}
    </ul>
  )
}
