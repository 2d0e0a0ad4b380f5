import type { ComponentType, ReactNode } from 'react'
import type { OrlekConversation } from '#client/assistant/shared/OrlekConversation.ts'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import type { ShellCounts } from '#client/shell/shared/shellCounts.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ReminderField } from '#common/tasks/taskEditReminder.ts'

interface InboxSubject {
  item: RecordOf<'InboxItem'>
  /** What it says, for where nothing else can show. */
  words: ReactNode
  close: () => void
}

/**
 * The places that features fill, with what each is told. Whoever has something for `Launcher` writes a file
 * `Launcher.slot.tsx` anywhere in their folder, whose default export takes `Slots['Launcher']`. It is found by its name,
 * and loads when the place first shows. A place that nobody fills yet stays empty. A new place is a line here.
 */
export interface Slots {
  /** The column beside the rail. */
  Sidebar: object
  /** Channels and direct messages, within the sidebar and on a phone's home page. */
  SidebarConversations: { only?: 'channels' | 'direct' }
  /** Drawn at the end of the top bar, before the person's own picture: the bell. */
  TopBar: object
  /** Above the notifications that the bell opens: what is under way, such as a recording that is being sent. */
  Notifications: { close: () => void }
  /** All apps. On a phone it fills the screen. */
  Launcher: { close: () => void; counts: ShellCounts }
  /** Search, over the page. */
  CommandPalette: {
    close: () => void
    /** What the person has typed before the search was there. */
    typed: { readonly current: string }
  }
  /** What waits for somebody who is in no workspace. */
  NoWorkspace: object
  /** The person's meetings of the day, on the home page. */
  HomeMeetings: object
  /** Is there as long as somebody is signed in, over every page: a running timer, a call, or nothing that shows. */
  Overlay: object

  /** Beside the field in which people write to the assistant: talking with it. */
  OrlekVoice: OrlekConversation
  /** Above a conversation with the assistant that is about a call: what it can do with what is said there. */
  OrlekMeeting: OrlekConversation

  /** Cards of the console for those who run the platform: how safe it is, and what holds for the whole service. */
  ConsoleSecurity: object
  ConsoleService: object

  // Places on the page of email, which know what is open from `useEmailPage()`.

  /** The address above the list, and what opens from it: how receiving goes. */
  EmailReceiving: { mailbox: RecordOf<'MailboxConnection'> }

  // What a notification tells of, beside the inbox or as a page, with enough to answer it there.
  InboxApproval: InboxSubject
  InboxTask: InboxSubject
  InboxForm: InboxSubject
  InboxLeave: InboxSubject
  InboxConversation: InboxSubject
  InboxAccessRequest: InboxSubject
  InboxRemoteRequest: InboxSubject
  InboxCall: InboxSubject
  InboxMeeting: InboxSubject
  InboxInvitation: InboxSubject

  // Parts of an open task, which they learn from `useTaskDetail()` of `client/tasks/detail/taskDetail.ts`.

  /** Beside its code and its menu, and items of that menu. */
  TaskHeader: object
  TaskMenu: object
  /** What somebody has to know of it, below its title. */
  TaskNotices: object
  /** Further rows among its properties. */
  TaskProperties: object
  /** The last of these. `tools` stand at their end. */
  TaskFields: { tools: ReactNode }
  TaskDescription: object
  TaskAttachments: object
  /** Tabs of their own. */
  TaskSubtasks: object
  TaskChecklists: object
  TaskTimeLog: object
  /** Below the checklists. */
  TaskLinks: object
  /** The pane beside it, and what stands in its head. */
  TaskActivity: object
  TaskFollowers: object
  /** Dialogs, and what lies over the task while files are dragged there. */
  TaskOverlay: object
  /** What the person wanted to be reminded of before the task closes. */
  TaskCloseReview: { fields: ReminderField[]; onDone: () => void; onCancel: () => void }
}

type Late = ReturnType<typeof createLateModule<{ default: ComponentType<object> }>>

const fillings = new Map<string, [file: string, useFilling: Late][]>()
const files = import.meta.glob<{ default: ComponentType<object> }>('../../**/*.slot.tsx')
for (const [file, load] of Object.entries(files)) {
  const name = /\b(\w+)\.slot\.tsx$/.exec(file)![1]!
  fillings.set(name, [...(fillings.get(name) ?? []), [file, createLateModule(load)]])
}

/** Whether somebody fills the place. What opens an empty one is not drawn. */
export const isSlotFilled = (name: keyof Slots) => fillings.has(name)

/** Loads what fills the place before it shows. */
export const preloadSlot = (name: keyof Slots) =>
  Promise.all((fillings.get(name) ?? []).map(([, useFilling]) => useFilling.preload()))

interface SlotProps<Name extends keyof Slots> {
  name: Name
  /** Shows while the content is on its way. */
  placeholder?: ReactNode
  /** What the place tells those who fill it. */
  with: Slots[Name]
}

/** One of the places of the frame, with whatever features have put there. What fails there takes nothing else along. */
export const Slot = <Name extends keyof Slots>({ name, placeholder, with: props }: SlotProps<Name>) =>
  fillings.get(name)?.map(([file, useFilling]) => (
    <ErrorBoundary key={file} name={name} fallback={() => null}>
      <Filling useFilling={useFilling} placeholder={placeholder} props={props} />
    </ErrorBoundary>
  ))

function Filling({ useFilling, placeholder, props }: { useFilling: Late; placeholder: ReactNode; props: object }) {
  const Content = useFilling()?.default
  return Content ? <Content {...props} /> : placeholder
}
