/**
 * In the simple view these pages make no tab for an app: they have one of their own, or are about the person and the workspace.
 */
export const pagesWithoutTabs = [
  'SimpleDashboard',
  'Inbox',
  'InboxItem',
  'Chat',
  'Replies',
  'Settings',
  'Profile',
  'WorkspaceSettings',
  'HomeMore',
  'AppStore',
]
