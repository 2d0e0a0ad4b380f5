import { createContext } from 'react'
import type { Counts } from '#common/core/search.ts'

/** How many open tasks each list has, if somebody counts them. */
export const OpenTasksContext = createContext<Counts | undefined>(undefined)
