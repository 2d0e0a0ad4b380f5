import { useRecords } from '#client/core/data/useRecords.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'

const running = { query: { active: true }, sort: '-created_date', limit: 100 } as const

/** What a person does again and again in the open workspace, the newest first. */
export const useRoutines = () => useRecords('PersonalRoutine', useShellContext()?.workspace ? running : null)
