import type { DragEvent, PointerEvent } from 'react'
import type { RecordOf } from '#common/core/records.ts'

const kinds = ['task', 'list', 'space'] as const
type DragKind = (typeof kinds)[number]

/** What is dragged. An empty text stands for what nobody knows. */
export interface HierarchyDragPayload {
  kind: DragKind
  id: string
  /** Its name, for what is said of the move. */
  label: string
  workspaceId: string
  spaceId: string
  folderId: string
  listId: string
}

// While something is dragged over it, a page may see of which types it is and nothing more.
const DATA_TYPE = 'application/x-ririda-place'
const typeOf = (kind: DragKind) => `${DATA_TYPE}-${kind}`
const LABEL_LENGTH = 180

const nobodyKnows = { label: '', workspaceId: '', spaceId: '', folderId: '', listId: '' }

type Description = Record<keyof HierarchyDragPayload, string | null | undefined>

/** A payload out of what a row says of itself, or what another window has written. Null if it names nothing to drag. */
export function normalizeHierarchyDragPayload(described: Partial<Description> | null): HierarchyDragPayload | null {
  const text = (value: unknown) => (typeof value === 'string' ? value : '')
  const kind = kinds.find(each => each === text(described?.kind).toLowerCase())
  const id = text(described?.id)
  if (!kind || !id) return null
  return {
    kind,
    id,
    label: text(described?.label).slice(0, LABEL_LENGTH),
    workspaceId: text(described?.workspaceId),
    spaceId: text(described?.spaceId),
    folderId: text(described?.folderId),
    listId: text(described?.listId),
  }
}

let current: HierarchyDragPayload | null = null
let hasJustEnded = false

function startHierarchyDrag(event: DragEvent<HTMLElement>, described: Partial<Description>) {
  const payload = normalizeHierarchyDragPayload(described)
  if (!payload) return null
  current = payload
  const { dataTransfer, currentTarget } = event
  dataTransfer.effectAllowed = 'move'
  dataTransfer.setData(DATA_TYPE, JSON.stringify(payload))
  dataTransfer.setData(typeOf(payload.kind), payload.id)
  dataTransfer.setData('text/plain', payload.label || payload.id)
  currentTarget.dataset.hierarchyDragging = 'true'
  return payload
}

function endHierarchyDrag({ currentTarget }: DragEvent<HTMLElement>) {
  delete currentTarget.dataset.hierarchyDragging
  current = null
  hasJustEnded = true
  setTimeout(() => (hasJustEnded = false))
}

/** Whether a click is no more than the end of a drag. */
export const isHierarchyDragClick = () => hasJustEnded

export const dragCarriesHierarchyKind = ({ dataTransfer }: DragEvent, wanted: readonly DragKind[]) =>
  wanted.some(kind => dataTransfer.types.includes(typeOf(kind)))

/** What is dragged over or dropped on a row. Of what comes from another window no more than the kind is known until then. */
export function readHierarchyDragPayload(event: DragEvent): HierarchyDragPayload | null {
  const kind = kinds.find(each => dragCarriesHierarchyKind(event, [each]))
  if (!kind) return null
  if (current) return current
  try {
    const written = event.dataTransfer.getData(DATA_TYPE)
    return written ? normalizeHierarchyDragPayload(JSON.parse(written)) : { ...nobodyKnows, kind, id: '' }
  } catch {
    return null
  }
}

const controls = 'input, textarea, select, [contenteditable="true"], [data-no-hierarchy-drag="true"]'

/** Whether somebody has pressed something in a row that has a use of its own for it. */
export const isControl = (target: EventTarget) => target instanceof Element && !!target.closest(controls)

/** Lets a row be dragged by whoever may move what it stands for. Of a description without an id nothing is dragged. */
export function dragSourceProps(described: Partial<Description>, isEnabled: boolean) {
  const isSource = isEnabled && !!described.id
  return {
    draggable: isSource,

    // Who selects text in a field must not drag the row, and some browsers would begin it before anybody is asked.
    onPointerDownCapture({ currentTarget, target }: PointerEvent<HTMLElement>) {
      if (!isSource || !isControl(target)) return
      currentTarget.setAttribute('draggable', 'false')
      const ended = new AbortController()
      const restore = ({ type, target }: Event) => {
        if (type === 'blur' && target !== window) return // only the field that had the focus before
        ended.abort()
        currentTarget.setAttribute('draggable', 'true')
      }
      for (const end of ['pointerup', 'pointercancel', 'blur'])
        window.addEventListener(end, restore, { capture: true, signal: ended.signal })
    },

    onDragStart(event: DragEvent<HTMLElement>) {
      event.stopPropagation()
      if (event.currentTarget.getAttribute('draggable') !== 'true') return event.preventDefault()
      startHierarchyDrag(event, described)
    },
    onDragEnd: endHierarchyDrag,
  }
}

/** Lets any row of a task be dragged onto the lists of the sidebar. */
export function taskDragSourceProps(task: Partial<RecordOf<'Task'>>, isEnabled = true) {
  const { id, title, name, workspace_id: workspaceId, space_id: spaceId, list_id: listId } = task
  return {
    ...dragSourceProps({ kind: 'task', id, label: title || name, workspaceId, spaceId, listId }, isEnabled),
    'data-task-drag-source': id,

    onClickCapture(event: { preventDefault: () => void; stopPropagation: () => void }) {
      if (!isHierarchyDragClick()) return
      event.preventDefault()
      event.stopPropagation()
    },
  }
}
