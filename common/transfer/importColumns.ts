import { toSlug } from '#common/core/text/toSlug.ts'

/** What a column of a table of tasks holds, and how other programs head it. */
export const IMPORT_COLUMNS = {
  taskId: 'Task ID',
  taskType: 'Task Type',
  taskName: 'Task Name',
  taskContent: 'Task Content',
  status: 'Status',
  dateCreated: 'Date Created',
  dateCreatedText: 'Date Created Text',
  dueDate: 'Due Date',
  dueDateText: 'Due Date Text',
  startDate: 'Start Date',
  startDateText: 'Start Date Text',
  assignees: 'Assignees',
  tags: 'Tags',
  priority: 'Priority',
  listName: 'List Name',
  folderPath: 'Folder Name/Path',
  spaceName: 'Space Name',
  attachments: 'Attachments',
  comments: 'Comments',
  assignedComments: 'Assigned Comments',
  parentTaskId: 'Parent ID',
  subtaskIds: 'Subtasks IDs',
  checklists: 'Checklists',
  homeLocationId: 'Home Location ID',
  homeLocation: 'Home Location',
  timeEstimated: 'Time Estimated',
  timeEstimatedText: 'Time Estimated Text',
  timeSpent: 'Time Spent',
  timeSpentText: 'Time Spent Text',
  rolledUpTime: 'Rolled Up Time',
  rolledUpTimeText: 'Rolled Up Time Text',
  otherLocationIds: 'Other Location IDs',
  otherLocations: 'Other Locations',
  url: 'URL',
  createdBy: 'Created By',
  operation: 'Operation',
  sprintId: 'Sprint ID',
  storyPoints: 'Story Points',
} as const
export type ImportColumn = keyof typeof IMPORT_COLUMNS

/** How people head the same column themselves, as `normalizeImportHeader` writes it. */
const aliases: { [Column in ImportColumn]?: readonly string[] } = {
  taskId: ['id'],
  taskName: ['task', 'title', 'name', 'task_title', 'subject'],
  taskContent: ['description', 'task_description', 'content', 'notes'],
  taskType: ['type'],
  status: ['task_status', 'state'],
  dateCreated: ['created', 'created_at', 'created_date'],
  dueDate: ['due', 'due_at', 'deadline'],
  startDate: ['start', 'start_at'],
  assignees: ['assignee', 'assigned_to', 'assignee_email', 'assignee_emails'],
  tags: ['tag', 'labels'],
  listName: ['list'],
  folderPath: ['folder', 'folder_name', 'folder_path'],
  spaceName: ['space'],
  parentTaskId: ['parent_task_id', 'parent', 'parent_task'],
  checklists: ['checklist'],
  timeEstimated: ['time_estimate', 'estimate'],
  createdBy: ['author', 'creator'],
  operation: ['action', 'deleted', 'delete', 'is_deleted', 'archived', 'archive', 'is_archived'],
  storyPoints: ['points'],
}

/** "Folder Name/Path" -> "folder_name_path". Of a header in another script nothing is left. */
export const normalizeImportHeader = (header: string) => toSlug(header, '_')

/** Which header stands for which column, and which for none. */
export interface ImportHeaders {
  columns: { [Column in ImportColumn]?: string }
  unmapped: string[]
}

/** Of two headers for the same column, the one that names it exactly counts, and then the first. */
export function mapImportHeaders(headers: readonly string[]): ImportHeaders {
  const known = new Map(headers.toReversed().map(header => [normalizeImportHeader(header), header]))
  const columns = Object.fromEntries(
    Object.entries(IMPORT_COLUMNS).flatMap(([column, header]) => {
      const names = [normalizeImportHeader(header), ...(aliases[column as ImportColumn] ?? [])]
      const found = names.find(name => known.has(name))
      return found ? [[column, known.get(found)!]] : []
    }),
  )
  const mapped = new Set(Object.values(columns))
  return { columns, unmapped: [...new Set(headers)].filter(header => header && !mapped.has(header)) }
}

export type ImportKind = 'workspace_json' | 'workspace_csv' | 'people_csv'

export const PEOPLE_COLUMNS = {
  email: ['email', 'user_email', 'email_address', 'e_mail'],
  name: ['name', 'full_name', 'display_name'],
  role: ['role', 'role_name', 'member_role'],
  status: ['status'],
} as const

/** The header of a column of a table of people, if it has one. */
export const findPeopleHeader = (headers: readonly string[], column: keyof typeof PEOPLE_COLUMNS) =>
  PEOPLE_COLUMNS[column].flatMap(name => headers.find(header => normalizeImportHeader(header) === name) ?? [])[0]

const taskHeaders =
  /^(task|task_id|task_name|title|list|list_id|list_name|space|space_id|space_name|parent_id|parent_task_id)$/

/** A table of people has their addresses, and says nothing of tasks unless it gives roles. */
function csvKindFromHeaders(headers: readonly string[]): ImportKind {
  const isOfTasks = headers.some(header => taskHeaders.test(normalizeImportHeader(header)))
  const isOfPeople = findPeopleHeader(headers, 'email') && (findPeopleHeader(headers, 'role') || !isOfTasks)
  return isOfPeople ? 'people_csv' : 'workspace_csv'
}

interface FileSaid {
  name: string
  type?: string
  text: string
}

/** What a file is, as far as its name, its type and its text say, and for a table its headers. */
export function detectImportKind({ name, type = '', text }: FileSaid, headers: readonly string[] = []) {
  const extension = name.trim().toLowerCase().split('.').at(-1)
  const mime = type.trim().toLowerCase()
  if (extension === 'json' || mime.includes('json') || /^\s*[{[]/.test(text)) return 'workspace_json'
  return extension === 'csv' || mime.includes('csv') || headers.length ? csvKindFromHeaders(headers) : null
}
