import { useEffect } from 'react'
import { recordStore } from '#client/core/data/records.ts'

/** While somebody writes in a row or has its menu open, what others do moves no rows. It shows when they are done. */
export function useTasksHeld(isHeld = true) {
  useEffect(() => (isHeld ? recordStore.hold('Task') : undefined), [isHeld])
}
