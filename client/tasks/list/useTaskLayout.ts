import { useSearchParams } from 'react-router'

/** How the tasks of a list can stand. */
export const TASK_LAYOUTS = ['list', 'board'] as const
export type TaskLayout = (typeof TASK_LAYOUTS)[number]

export const toTaskLayout = (name: string | null | undefined): TaskLayout =>
  TASK_LAYOUTS.find(layout => layout === name?.toLowerCase()) ?? 'list'

/** How the tasks of the open list stand, as its address says. */
export function useTaskLayout() {
  const [address, setAddress] = useSearchParams()
  function change(layout: TaskLayout) {
    const next = new URLSearchParams(address)
    if (layout === 'list') next.delete('view')
    else next.set('view', layout)
    setAddress(next, { replace: true })
  }
  return [toTaskLayout(address.get('view')), change] as const
}
