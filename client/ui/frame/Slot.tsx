import type { ComponentType, ReactNode } from 'react'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import type { ShellCounts } from '#client/ui/frame/shellCounts.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'
import type { LinkedKind } from '#common/crm/links/records.ts'

/**
 * The places that features fill, with what each is told. Whoever has something for `Launcher` writes a file
 * `Launcher.slot.tsx` anywhere in their folder, whose default export takes `Slots['Launcher']`. It is found by its name,
 * and loads when the place first shows. A place that nobody fills yet stays empty.
 *
 * These are the places of the frame. A feature adds those on its own pages in a file `slots.ts`.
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
  /** What others ask the person to decide, below their tasks on the home page. */
  HomeDecisions: object
  /** Is there as long as somebody is signed in, over every page: a running timer, a call, or nothing that shows. */
  Overlay: object
  /** Beside what is open, such as a task: see `ConnectedCrmRecords`. */
  ConnectedCrmRecords: {
    sourceEntity: LinkedKind
    sourceId: string
    workspaceId?: string | null
    /** Called when somebody goes to a record. */
    onNavigate?: () => void
  }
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
