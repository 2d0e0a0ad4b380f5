import { type Location, useLocation } from 'react-router'

/**
 * The page over which a task opens from here, for the state of a link to it: `{ taskModalBackground }`. It is then still there
 * after a reload.
 */
export function useTaskBackground(): Location {
  const location = useLocation()
  return (location.state as { taskModalBackground?: Location } | null)?.taskModalBackground ?? location
}
