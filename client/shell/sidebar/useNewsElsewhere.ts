import { useWorkspaceBadges } from '#client/inbox/shared/useWorkspaceBadges.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'

/** Answers how much is new in a workspace. Of the open one that stands beside its pages and conversations. */
export function useNewsElsewhere() {
  const badges = useWorkspaceBadges()
  const open = useShellContext()?.workspace?.id
  return ({ id }: { id: string }) => {
    const { inbox = 0, chat = 0 } = badges[id] ?? {}
    return id === open ? 0 : inbox + chat
  }
}
