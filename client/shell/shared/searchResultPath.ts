/*
 * Turns one search result into the address of the page where it can be seen. The kind of the
 * result is tried first, and its entity settles the cases that a kind leaves open. A case that
 * finds no fitting page breaks out of the switch and ends in `pathByEntity`, which falls back to
 * the home page, so each result leads somewhere. Tasks and spaces go through helpers of their own,
 * because their pages may not be registered yet.
 */
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import type { CrmSectionKey } from '#common/crm/foundation/sections.ts'
import { SECTION_RECORD_KINDS } from '#common/crm/records/records.ts'
import type { SearchResult } from '#common/search/results.ts'

/** Where something that was found is shown. */
export function searchResultPath({ shown_in, ...found }: SearchResult): string {
  // What `shown_in` holds is spread last, so its fields win over those of the result itself. Where
  // it is absent, the spread adds nothing and the result stands as it was found.
  const result = { ...found, ...shown_in }
  const { entity, entity_id: id, task_id, message_id, root_message_id } = result
  switch (result.kind) {
    case 'task':
    case 'task_content':
      // A result that is the task itself may carry no `task_id`, so its own id serves. For
      // anything else, such as a comment, that id would name the wrong thing, and an empty one is
      // passed. An `ActivityLog` opens the tab on which it stands.
      return taskPath({
        ...result,
        task_id: task_id ?? (entity === 'Task' ? id : ''),
        tab: entity === 'ActivityLog' ? 'activity' : '',
      })
    case 'message': {
      // A message that is its own root begins a thread and is not a reply within one, so no thread
      // is named. With root 7 and message 7 the thread is empty; with root 7 and message 9 it is
      // 7.
      const thread = root_message_id === message_id ? '' : root_message_id
      return createPageUrl('Chat', { channel: result.channel_id, thread, message: message_id })
    }
    case 'channel':
      return createPageUrl('Chat', { channel: result.channel_id ?? id })
    case 'interaction_task':
      return createPageUrl('MyTasks', { interaction: result.interaction_id, task: task_id ?? id })
    case 'interaction_message':
      return createPageUrl('Chat', {
        interaction: result.interaction_id,
        thread: result.thread_id,
        message: message_id ?? id,
      })
    case 'interaction':
      return createPageUrl('Spaces', {
        interaction: result.interaction_id,
        interaction_tab: entity === 'InteractionContainer' ? 'access' : '',
        container: result.container_id,
      })
    case 'doc':
      return createPageUrl('Docs', { doc: result.doc_id ?? id })
    case 'document': {
      // The parameter's name depends on the entity: a `DocumentEntry` with id 5 gives `file: 5`,
      // any other gives `node: 5`.
      const name = entity === 'DocumentEntry' ? 'file' : 'node'
      return createPageUrl('Documents', { workspace: result.workspace_id, [name]: id })
    }
    case 'person':
      // People are reached through the search of the members page: by email, or by title if the
      // result has no email.
      return createPageUrl('Members', { search: result.email ?? result.title })
    case 'room':
    case 'room_message':
      return createPageUrl('Rooms', { room: result.room_id ?? id, message: message_id })
    case 'event':
      return createPageUrl('Calendar', { event: id, at: result.due })
    case 'crm_customer':
      if (entity === 'CrmCustomer') return createPageUrl('CRM', { section: 'phonebook', customer: id })
      break
    case 'crm_record': {
      // Looks the table up backwards, from the kind of record to its section. If no section has
      // that kind, the empty array leaves `section` undefined, and a `CrmRecord` then leads to the
      // CRM without parameters.
      const [section] = Object.entries(SECTION_RECORD_KINDS).find(([, kind]) => kind === result.record_kind) ?? []
      if (entity === 'CrmRecord') return createPageUrl('CRM', section ? { section, record: id } : {})
      if (result.thread_id)
        return createPageUrl('CRM', { section: 'website-chat', all: '1', conversation: result.thread_id })
      // The page of a record knows to which section it belongs.
      if (result.record_id) return createPageUrl('CRM', { section: 'deals', record: result.record_id })
      // Neither a record, a conversation nor a parent record is known here, so the entity decides
      // after the switch.
      break
    }
    case 'crm_item': {
      if (entity === 'CrmCampaign')
        return createPageUrl('CRM', {
          section: result.record_kind === 'EMAIL' ? 'email-campaigns' : 'campaigns',
          campaign: id,
        })
      // Only these three entities have a section of their own here. Any other `crm_item` that is
      // not a campaign opens under `custom-properties`.
      const sections: { [Entity in string]?: CrmSectionKey } = {
        CrmProduct: 'products',
        CrmServiceAccount: 'service-accounts',
        CrmAccountingResource: 'accounting',
      }
      return createPageUrl('CRM', { section: sections[entity] ?? 'custom-properties', record: id })
    }
    case 'dashboard':
      // Only dashboards of the CRM open among its reports. Others break out, and an entity
      // `Dashboard` then gets `DashboardView`.
      if (result.record_kind === 'CRM') return createPageUrl('CRM', { section: 'reports', dashboard: id })
      break
    case 'location':
      if (entity === 'Space') return spacePath({ space_id: id })
      if (entity === 'List') return createPageUrl('ListView', { list_id: id })
      if (entity === 'Folder') return spacePath({ space_id: result.space_id, folder_id: id })
  }
  // What was said in a meeting stands at that date, and not at the next one of its series.
  if (shown_in && entity === 'Meeting') return createPageUrl('Meet', { meeting: id, details: '1' })
  // Reached by kinds without a case above, and by cases in which no condition held.
  return pathByEntity(result)
}

/**
 * Chooses a page by the entity alone. It builds the whole table on each call, since every address
 * contains the id of this result.
 */
function pathByEntity({ entity, entity_id: id, clip_id }: SearchResult) {
  // Covers the clip and whatever else has an entity beginning with `ScreenClip`. The latter names
  // its clip in `clip_id`, which therefore goes before its own id.
  if (entity.startsWith('ScreenClip')) return createPageUrl('Clips', { clip: clip_id ?? id })
  const pages: Record<string, string | undefined> = {
    Canvas: createPageUrl('Canvases', { canvas: id }),
    Form: createPageUrl('FormBuilder', { formId: id }),
    FormResponse: createPageUrl('FormResponseViewer', { response_id: id }),
    CustomField: createPageUrl('CustomFields'),
    Dashboard: createPageUrl('DashboardView', { id }),
    Meeting: createPageUrl('Meet', { meeting: id }),
    RemoteSession: createPageUrl('RemoteDesk', { support_request: id }),
    Team: createPageUrl('Teams', { team: id }),
    View: createPageUrl('ViewPage', { id }),
  }
  return pages[entity] ?? createPageUrl('Home')
}

interface TaskPlace {
  task_id?: string | null
  comment_id?: string | null
  root_comment_id?: string | null
  tab?: string
  list_id?: string | null
}

/** The address of a task, or of something in it. Until tasks have a page, that of the list in which it stands. */
export function taskPath({ task_id, comment_id, root_comment_id, tab, list_id }: TaskPlace) {
  // The list is only a substitute: the comment and the tab are dropped on that way. Without a list
  // either, the home page remains.
  if (hasPage('TaskPermalink')) return createPageUrl('TaskPermalink', { task_id, comment_id, root_comment_id, tab })
  return list_id ? createPageUrl('ListView', { list_id }) : createPageUrl('Home')
}

/** The address of a space or of a folder in it. Until they have a page, that of all spaces. */
export const spacePath = (place: { space_id?: string | null; folder_id?: string }) =>
  hasPage('SpaceDetail') ? createPageUrl('SpaceDetail', place) : createPageUrl('Spaces')
