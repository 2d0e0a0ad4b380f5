import type { RecordOf } from '#common/core/records.ts'

type Workspace = RecordOf<'Workspace'>

/** What the parts of the shell, and those who fill it, tell one another through the window. `dispatchAppEvent` sends them. */
interface ShellEvents {
  /** Any screen asks for another workspace. `openWorkspace` says it, and whether it worked. */
  'ririda:workspace-switch-requested': { workspace: Workspace; workspaceId?: string }
  /** The frame has gone to another workspace, and the server knows. */
  'ririda:workspace-switched': { workspace: Workspace; workspaceId: string }
  /** Somebody has tapped the tab of the page that they are on. */
  'ririda:mobile-tab-reselected': { tab: string; page: string }
  /** Somebody has pulled a phone's page down to read it anew. */
  'ririda:mobile-pull-refresh': null
  /** How much conversations may say to the person has changed. */
  'ririda:chat-notification-preference-changed': {
    workspaceId: string
    channelId: string
    channelIds: string[]
    mode: string
  }
  /** Opens one of the layers of the frame from anywhere. */
  'ririda:open-launcher': null
  'ririda:open-search': null
}

declare global {
  interface WindowEventMap extends AsWindowEvents<ShellEvents> {}
}
type AsWindowEvents<Events> = { [Name in keyof Events]: CustomEvent<Events[Name]> }
