import { type ReactElement, type ReactNode, useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'

export interface ToastOptions {
  title?: ReactNode
  description?: ReactNode
  /** What the person can do about it, such as a `ToastAction` that says "Undo". */
  action?: ReactElement
  /** "destructive" for what has failed, and "info" for what nobody has done, such as a call without an answer. */
  variant?: 'default' | 'destructive' | 'info'
  /** In milliseconds. Without it a notice stays for as long as people need to read it. */
  duration?: number
  className?: string
}

export interface ToastRecord extends ToastOptions {
  id: string
  /** False while it goes away. */
  open?: boolean
  onOpenChange?: (open: boolean) => void
}

interface ToastState {
  toasts: ToastRecord[]
}

type ToastChange =
  | { type: 'ADD_TOAST'; toast: ToastRecord }
  | { type: 'UPDATE_TOAST'; toast: Partial<ToastRecord> & { id: string } }
  /** Without an id: all of them. */
  | { type: 'DISMISS_TOAST' | 'REMOVE_TOAST'; toastId?: string }

/** More would cover the page. The oldest gives way. */
export const TOAST_LIMIT = 3
/** As long as it takes to fade. */
export const TOAST_REMOVE_DELAY = 200

/** Whoever presses twice reads once how it has ended. What can be taken back by itself stands by itself. */
const saysTheSame = (one: ToastRecord, other: ToastRecord) =>
  typeof one.title === 'string' &&
  !one.action &&
  !other.action &&
  (['title', 'description', 'variant'] as const).every(part => one[part] === other[part])

export function toastReducer(state: ToastState, change: ToastChange): ToastState {
  switch (change.type) {
    case 'ADD_TOAST':
      return {
        toasts: [change.toast, ...state.toasts.filter(toast => !saysTheSame(toast, change.toast))].slice(
          0,
          TOAST_LIMIT,
        ),
      }
    case 'UPDATE_TOAST':
      return {
        toasts: state.toasts.map(toast => (toast.id === change.toast.id ? { ...toast, ...change.toast } : toast)),
      }
    case 'DISMISS_TOAST': {
      const isMeant = ({ id }: ToastRecord) => !change.toastId || id === change.toastId
      for (const { id } of state.toasts.filter(isMeant))
        setTimeout(() => dispatch({ type: 'REMOVE_TOAST', toastId: id }), TOAST_REMOVE_DELAY)
      return { toasts: state.toasts.map(toast => (isMeant(toast) ? { ...toast, open: false } : toast)) }
    }
    case 'REMOVE_TOAST':
      return { toasts: change.toastId ? state.toasts.filter(({ id }) => id !== change.toastId) : [] }
    default:
      return state
  }
}

let state: ToastState = { toasts: [] }
const listeners = createListeners()
let lastId = 0

function dispatch(change: ToastChange) {
  state = toastReducer(state, change)
  listeners.tell()
}

/** Shows a short notice, in the person's language. What it answers closes or changes that notice. */
export function toast(options: ToastOptions) {
  const id = String(++lastId)
  const dismiss = () => dispatch({ type: 'DISMISS_TOAST', toastId: id })
  const onOpenChange = (open: boolean) => open || dismiss()
  dispatch({ type: 'ADD_TOAST', toast: { ...options, id, open: true, onOpenChange } })
  return {
    id,
    dismiss,
    update: (changes: ToastOptions) => dispatch({ type: 'UPDATE_TOAST', toast: { ...changes, id } }),
  }
}

/** The notices there are, the newest first. */
export const useToast = () => ({ ...useSyncExternalStore(listeners.subscribe, () => state), toast })
