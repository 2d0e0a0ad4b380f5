import { useEffect, useEffectEvent, useState } from 'react'
import { useLocation, useNavigationType } from 'react-router'

/** In which workspace this tab has shown each entry of its history. */
const workspaceOf = new Map<string, string>()

interface Here {
  /** The open workspace, or nothing while another one takes its place. */
  workspaceId: string | undefined
  /** All in which the person is. */
  workspaces: readonly { id: string }[]
  /** Tells the person if it does not work. */
  enter: (workspaceId: string) => Promise<unknown>
}

/**
 * Whoever goes back to a page finds it in the workspace in which it was open: in another one it would show something else, or
 * nothing. Answers whether that workspace is still on its way.
 */
export function useWayBack({ workspaceId, workspaces, enter }: Here) {
  const { key } = useLocation()
  const isReturn = useNavigationType() === 'POP'
  const [visit, setVisit] = useState({ key, awaited: '' })
  if (visit.key !== key) {
    const before = workspaceOf.get(key) ?? ''
    const isElsewhere = isReturn && before !== workspaceId && workspaces.some(({ id }) => id === before)
    setVisit({ key, awaited: isElsewhere ? before : '' })
  }

  const goOn = useEffectEvent((id: string) => enter(id))
  useEffect(() => {
    if (visit.awaited) void goOn(visit.awaited).then(() => setVisit({ ...visit, awaited: '' }))
  }, [visit])
  useEffect(() => {
    if (workspaceId && !workspaceOf.has(key)) workspaceOf.set(key, workspaceId)
  }, [key, workspaceId])
  return !!visit.awaited
}
