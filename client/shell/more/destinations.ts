/*
 * Holds the fixed tables of links for the Customize screen, as plain data without any decision in
 * it. Customize hands each table to its Destinations section, where useOpenDestinations drops
 * entries by page, right and workspace. What remains is drawn in the order written here, with
 * `page` put after a slash as the link. Adding an entry therefore does not by itself make it
 * visible.
 */
import type { useText } from '#client/shell/more/copy.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaBookmark } from '#client/ui/icons/RiridaBookmark.ts'
import { RiridaChannels } from '#client/ui/icons/RiridaChannels.ts'
import { RiridaChart } from '#client/ui/icons/RiridaChart.ts'
import { RiridaCheckSquare } from '#client/ui/icons/RiridaCheckSquare.ts'
import { RiridaCloudUpload } from '#client/ui/icons/RiridaCloudUpload.ts'
import { RiridaDashboard } from '#client/ui/icons/RiridaDashboard.ts'
import { RiridaDoor } from '#client/ui/icons/RiridaDoor.ts'
import { RiridaGitCompare } from '#client/ui/icons/RiridaGitCompare.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaPlainTimesheets } from '#client/ui/icons/RiridaPlainTimesheets.ts'
import { RiridaPlug } from '#client/ui/icons/RiridaPlug.ts'
import { RiridaRoles } from '#client/ui/icons/RiridaRoles.ts'
import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'
import { RiridaSupport } from '#client/ui/icons/RiridaSupport.ts'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaUserSettings } from '#client/ui/icons/RiridaUserSettings.ts'
import type { OperatorRight } from '#common/access/operators.ts'

/**
 * Taken from the translate function itself, so a title or description here must be something that
 * `t` accepts. Only types are imported for this, which leaves no runtime dependency on the copy.
 */
type Text = Parameters<ReturnType<typeof useText>>[0]

/**
 * The optional fields only ever narrow who sees an entry. One that sets neither `right` nor
 * `isNotForStaff` still has to pass the page registry and the page's access guard.
 */
export interface Destination {
  /**
   * Also serves as the React key of its row, so it must be unique within its list.
   */
  title: Text
  /**
   * Goes through `t` like the title. Without it, the row has no second line.
   */
  description?: Text
  /** With its query. */
  page: string
  /**
   * The component itself, not an element, because the section that draws it chooses the size.
   */
  icon: RiridaIcon
  /** Only for those who do this for the platform. */
  right?: OperatorRight
  /** In the workspace of the platform's own staff there is another way to do it. */
  isNotForStaff?: boolean
}

// Those whose page does not exist yet, or is closed to the person, are not shown.

export const inWorkspace: readonly Destination[] = [
  { title: 'My Tasks', page: 'MyTasks', icon: RiridaCheckSquare },
  { title: 'All Tasks', page: 'HomeMore?mode=all-tasks', icon: RiridaPlainTasks },
  { title: 'All Spaces', page: 'HomeMore?mode=all-spaces', icon: RiridaSpaces },
  { title: 'Views', page: 'ViewPage', icon: RiridaBookmark },
  { title: 'Rooms', page: 'Rooms', icon: RiridaDoor },
  { title: 'All Channels', page: 'HomeMore?mode=all-channels', icon: RiridaChannels },
  { title: 'Chat Activity', page: 'HomeMore?mode=chat-activity', icon: RiridaActivity },
  { title: 'Posts', page: 'HomeMore?mode=posts', icon: RiridaPlainChat },
  { title: 'Drafts & Sent', page: 'HomeMore?mode=drafts-sent', icon: RiridaPencil },
]

/**
 * Shown even to somebody without a workspace, as far as the access check lets entries through.
 * Several entries share one page and differ only in the query, such as the two with
 * 'PlatformAdmin?management='. Those two also need an operator right, while 'Platform
 * administration' above them rests on the guard of its page alone.
 */
export const settings: readonly Destination[] = [
  {
    title: 'Platform administration',
    description: 'Customer administration, operations and security',
    page: 'PlatformAdmin',
    icon: RiridaDashboard,
  },
  {
    title: 'Support tickets',
    description: 'Customer requests and conversations',
    page: 'PlatformAdmin?management=support',
    icon: RiridaSupport,
    right: 'support',
  },
  {
    title: 'Staff & access',
    description: 'Invite staff and assign Ririda roles',
    page: 'PlatformAdmin?management=staff',
    icon: RiridaPlainPeople,
    right: 'staff',
  },
  { title: 'Your settings', description: 'Profile, language and look', page: 'Settings', icon: RiridaUserSettings },
  {
    title: 'Workspace',
    description: 'Its name, logo and rules',
    page: 'WorkspaceSettings?section=settings',
    icon: RiridaSettings,
  },
  { title: 'Members', description: 'Who is here, and new people', page: 'Members', icon: RiridaPlainPeople },
  {
    title: 'Integrations',
    description: 'What works together with Ririda',
    page: 'WorkspaceSettings?section=integrations',
    icon: RiridaPlug,
  },
  {
    title: 'Security',
    description: 'How people sign in',
    page: 'WorkspaceSettings?section=security',
    icon: RiridaSecurity,
  },
  {
    title: 'Roles and permissions',
    description: 'Who may do what',
    page: 'Roles',
    icon: RiridaRoles,
    isNotForStaff: true,
  },
  {
    title: 'Statuses',
    description: 'The steps that tasks go through',
    page: 'WorkspaceSettings?section=taskTypes',
    icon: RiridaSliders,
  },
]

/**
 * Customize filters this list before the access check and compares `page` with 'Support' and
 * 'ImportConflicts' literally. Changing either value, even by adding a query, means changing that
 * filter too: the first would vanish for people without a workspace, and the second would show
 * without any open conflict. 'Help' is also left out in the staff workspace.
 */
export const quickLinks: readonly Destination[] = [
  { title: 'Interactions', page: 'Interactions', icon: RiridaHandshake },
  { title: 'Time tracking', page: 'Timesheet', icon: RiridaPlainTimesheets },
  { title: 'Reports', page: 'Reports?planning=1', icon: RiridaChart },
  { title: 'Dashboard', page: 'Dashboards', icon: RiridaDashboard },
  { title: 'Templates', page: 'Templates', icon: RiridaTemplates },
  { title: 'Import and export', page: 'WorkspaceSettings?section=importsExports', icon: RiridaCloudUpload },
  { title: 'Access requests', page: 'AccessRequests', icon: RiridaRoles },
  { title: 'Conflict Center', page: 'ImportConflicts', icon: RiridaGitCompare },
  { title: 'Deleted items', page: 'DeletedItems', icon: RiridaTrash },
  { title: 'Help', page: 'Support', icon: RiridaSupport, isNotForStaff: true },
]
