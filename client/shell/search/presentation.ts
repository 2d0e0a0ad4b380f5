/*
 * Decides which icon and which label a search result carries. The entity of the result is looked
 * up first, then its kind, and whatever neither of them knows becomes “other”. Replies and form
 * lists are then told apart from plain messages and lists by further fields. The label comes back
 * untranslated, as a key for the text function of the search.
 */
import type { textIn } from '#client/shell/search/copy.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaBriefcase } from '#client/ui/icons/RiridaBriefcase.ts'
import { RiridaCanvas } from '#client/ui/icons/RiridaCanvas.ts'
import { RiridaChannels } from '#client/ui/icons/RiridaChannels.ts'
import { RiridaChecks } from '#client/ui/icons/RiridaChecks.ts'
import { RiridaDashboard } from '#client/ui/icons/RiridaDashboard.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'
import { RiridaMessageQuote } from '#client/ui/icons/RiridaMessageQuote.ts'
import { RiridaOrderedList } from '#client/ui/icons/RiridaOrderedList.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainDocs } from '#client/ui/icons/RiridaPlainDocs.ts'
import { RiridaPlainMeet } from '#client/ui/icons/RiridaPlainMeet.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import type { SearchResult } from '#common/search/results.ts'

/**
 * The texts that the search's translation accepts. Together with satisfies below, a label that it
 * does not accept fails the type check, while the keys of the table stay exact.
 */
type Label = Parameters<ReturnType<typeof textIn>>[0]

/** What each thing is called below its title, and its icon. */
const presentations = {
  task: [RiridaPlainTasks, 'Task'],
  task_content: [RiridaPlainTasks, 'Inside a task'],
  comment: [RiridaMessageQuote, 'Comment'],
  activity: [RiridaActivity, 'Activity'],
  task_field: [RiridaSliders, 'Task field'],
  attachment: [RiridaAttachment, 'Attachment'],
  checklist: [RiridaChecks, 'Checklist'],
  channel: [RiridaChannels, 'Channel'],
  message: [RiridaPlainChat, 'Message'],
  reply: [RiridaReply, 'Reply'],
  interaction: [RiridaHandshake, 'Shared workspace'],
  interaction_task: [RiridaHandshake, 'Shared task'],
  interaction_message: [RiridaHandshake, 'Shared message'],
  doc: [RiridaPlainDocs, 'Doc'],
  doc_comment: [RiridaMessageQuote, 'Document comment'],
  document_file: [RiridaFile, 'File'],
  document_folder: [RiridaFolder, 'Document folder'],
  document_library: [RiridaBriefcase, 'Document library'],
  crm_customer: [RiridaBriefcase, 'Customer'],
  crm_record: [RiridaBriefcase, 'Sales & support'],
  crm_item: [RiridaBriefcase, 'More in the CRM'],
  person: [RiridaUser, 'Person'],
  space: [RiridaSpaces, 'Space'],
  folder: [RiridaFolder, 'Folder'],
  list: [RiridaList, 'List'],
  form_list: [RiridaForms, 'Form list'],
  room: [RiridaPlainMeet, 'Room'],
  room_message: [RiridaPlainChat, 'Room message'],
  canvas: [RiridaCanvas, 'Canvas'],
  form: [RiridaOrderedList, 'Form'],
  form_response: [RiridaOrderedList, 'Form response'],
  dashboard: [RiridaDashboard, 'Dashboard'],
  meeting: [RiridaPlainMeet, 'Meeting'],
  event: [RiridaPlainCalendar, 'Event'],
  team: [RiridaPlainPeople, 'Team'],
  view: [RiridaEye, 'View'],
  custom_field: [RiridaSliders, 'Custom field'],
  clip: [RiridaPlay, 'Clip'],
  clip_transcript: [RiridaPlay, 'Clip transcript'],
  clip_summary: [RiridaPlay, 'Clip summary'],
  call_transcript: [RiridaMessageQuote, 'Call transcript'],
  other: [RiridaEye, 'Result'],
} satisfies Record<string, [icon: RiridaIcon, label: Label]>
/**
 * Drawn from the table, so a new entry there is at once a valid name here and in byEntity.
 */
type Presentation = keyof typeof presentations

/**
 * Several entities may share one presentation, as Checklist and ChecklistItem do. The undefined in
 * the type keeps the fallback for unlisted entities in view: a CrmCompany, for one, is not here
 * and is shown by its kind.
 */
const byEntity: Record<string, Presentation | undefined> = {
  Task: 'task',
  Comment: 'comment',
  ActivityLog: 'activity',
  TaskField: 'task_field',
  Attachment: 'attachment',
  Checklist: 'checklist',
  ChecklistItem: 'checklist',
  ChatChannel: 'channel',
  ChatMessage: 'message',
  Doc: 'doc',
  DocComment: 'doc_comment',
  Space: 'space',
  Folder: 'folder',
  List: 'list',
  Canvas: 'canvas',
  Form: 'form',
  FormResponse: 'form_response',
  Dashboard: 'dashboard',
  Meeting: 'meeting',
  CalendarExternalEvent: 'event',
  Team: 'team',
  View: 'view',
  CustomField: 'custom_field',
  ScreenClip: 'clip',
  ScreenClipTranscript: 'clip_transcript',
  ScreenClipSummary: 'clip_summary',
  CallTranscript: 'call_transcript',
  User: 'person',
  DocumentEntry: 'document_file',
  DocumentFolder: 'document_folder',
  DocumentLibrary: 'document_library',
}

/**
 * Asks for own keys only, so a kind that is named like something inherited from Object is not
 * taken for a presentation.
 */
const isPresentation = (name: string): name is Presentation => Object.hasOwn(presentations, name)

/** How a result shows what it is. */
export function searchResultPresentation({ entity, kind, record_kind, message_id, root_message_id }: SearchResult) {
  // The entity goes first because it is the finer of the two: a List of the kind “location”
  // becomes “list”, though “location” has no entry of its own. A CrmRecord is not listed and takes
  // its kind, “crm_record”. A Comet of the kind “comet” is found in neither and ends as “other”.
  const known = byEntity[entity] ?? (isPresentation(kind) ? kind : 'other')
  // A message that begins a thread may name itself as the root, and is still a message. So message
  // m with root r is a reply, while m with root m, or with no root, is not.
  const isReply = known === 'message' && !!root_message_id && root_message_id !== message_id
  // The comparison is exact: only “form” in lower case makes a list a form list.
  const isFormList = known === 'list' && record_kind === 'form'
  // The two cases exclude each other, as known cannot be both message and list, so their order
  // does not matter.
  const type = isReply ? 'reply' : isFormList ? 'form_list' : known
  // Cannot miss, since type is by now one of the keys of the table.
  const [icon, label] = presentations[type]
  return { type, icon, label }
}
