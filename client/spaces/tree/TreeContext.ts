import { createContext, type MouseEvent, useContext } from 'react'

/** What all rows of one workspace go by. */
export interface Tree {
  workspaceId: string
  /** Among whose spaces they stand, which is another one for those of a partner: there people pin and hide them. */
  shownIn: string
  canManageSpaces: boolean
  canDeleteSpaces: boolean
  canManageLists: boolean
  canDeleteLists: boolean
  canEditTasks: boolean
  /** It is the open workspace. */
  isOpen: boolean
  /** The address of a page there, also for a new tab. */
  addressOf: (page: string, query: Record<string, string>) => string
  /** Follows a link into another workspace by going there first. */
  follow: (event: MouseEvent<HTMLAnchorElement>) => void
}

export const TreeContext = createContext<Tree | null>(null)

export const useTree = () => useContext(TreeContext)!
