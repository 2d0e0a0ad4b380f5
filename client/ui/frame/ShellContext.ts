import { createContext, useContext } from 'react'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { Account } from '#common/account/session.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface Shell {
  user: Account
  /** The open workspace. Null while it loads, and for somebody who is in none. */
  workspace: RecordOf<'Workspace'> | null
  /** All in which the person is, the open one among them. */
  workspaces: readonly RecordOf<'Workspace'>[]
  /** The person is in no workspace, and that is certain. */
  isNowhere: boolean
  shellMode: 'desktop' | 'mobile'
  /**
   * Goes to another workspace, and then to the page that is named, else to the start page. Answers whether the server has
   * let the person in: if not, everything stays as it was, and they have been told. What leads to a record of another
   * workspace asks this first.
   */
  openWorkspace: (workspaceId: string, page?: string) => Promise<boolean>
}

export const ShellContext = createContext<Shell | null>(null)

/** What the frame knows, or null on a page that stands outside of it. */
export const useShellContext = () => useContext(ShellContext)

/** Whether something lies in another workspace of the person. What a partner shares does not: it opens in their own. */
export const isElsewhere = (shell: Shell | null, workspaceId: string | null | undefined) =>
  workspaceId !== getActiveWorkspaceId() && !!shell?.workspaces.some(({ id }) => id === workspaceId)

/** Whether something lies in the workspace of a partner, to which the person does not belong. */
export const isOfPartner = (shell: Shell | null, workspaceId: string | null | undefined) =>
  !!workspaceId && !!shell?.workspace && !shell.workspaces.some(({ id }) => id === workspaceId)
