import { useLocation } from 'react-router'

/** What led here, such as the search, knows the title of the task before anything else is there. */
export const useTaskPreview = () => (useLocation().state as { taskPreview?: { title?: string } } | null)?.taskPreview
