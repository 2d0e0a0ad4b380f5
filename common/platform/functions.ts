import { read } from '#common/core/functions.ts'

export interface SuspendedWorkspace {
  id: string
  name: string
  /** As the operator has written it, or nothing. */
  reason: string
}

/** Those of the caller's own workspaces that the platform has closed. */
export const getSuspendedWorkspaces = read<(input: object) => SuspendedWorkspace[]>({
  isAccountWide: true,
  staleIfError: false,
})
