import type { ReactNode } from 'react'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

interface ListStatusProps {
  isLoading: boolean
  error: Error | null
  reload: () => void
  /** What it says where there is nothing. */
  empty: string
  children: ReactNode[]
}

/** The rows of a list, or why there are none. */
export function ListStatus({ isLoading, error, reload, empty, children }: ListStatusProps) {
  if (children.length) return <ul>{children}</ul>
  if (isLoading || error) return <UnreadRecords error={error} reload={reload} />
  return <AppEmptyState illustration={<EmptyListDrawing />} title={empty} />
}
