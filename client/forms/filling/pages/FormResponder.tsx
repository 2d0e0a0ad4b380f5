import { Navigate, useSearchParams } from 'react-router'

/** An older address of work that a form gives to somebody. */
export default function FormResponder() {
  const [query] = useSearchParams()
  const id = query.get('assignment_id') ?? query.get('assignmentId')
  return <Navigate replace to={id ? `/FormSubmission?assignmentId=${encodeURIComponent(id)}` : '/Inbox'} />
}
