import { useCallback, useEffect, useState } from 'react'
import { isAbortError } from '#client/core/http/requestErrors.ts'
import { universalSearch } from '#client/shell/search/data.ts'
import type { SearchResult } from '#common/search/results.ts'

/** So long the person has to pause before the server is asked. */
const SEARCH_DEBOUNCE_MS = 150

interface Answer {
  query: string
  results: SearchResult[]
  error?: unknown
}

const nothing: Answer = { query: '', results: [] }

/**
 * What fits the words that somebody types. While the next answer is on its way (`isLoading`), the last one is still there, so
 * that the list does not flicker.
 */
export function useSearch(typed: string) {
  const query = typed.trim()
  const [answer, setAnswer] = useState(nothing)
  const [attempts, setAttempts] = useState(0)
  const { results, error } = query ? answer : nothing

  useEffect(() => {
    if (!query) return
    const giveUp = new AbortController()
    const search = async () => {
      try {
        const { results } = await universalSearch({ scope: 'account', query, limit: 80, __signal: giveUp.signal })
        if (!giveUp.signal.aborted) setAnswer({ query, results })
      } catch (error) {
        if (giveUp.signal.aborted || isAbortError(error)) return
        setAnswer({ query, results: [], error })
      }
    }
    const timer = setTimeout(() => void search(), SEARCH_DEBOUNCE_MS)
    return () => {
      clearTimeout(timer)
      giveUp.abort()
    }
  }, [query, attempts])

  const retry = useCallback(() => {
    setAnswer(nothing)
    setAttempts(attempts => attempts + 1)
  }, [])
  useEffect(() => {
    if (!error) return
    window.addEventListener('ririda:realtime-connected', retry)
    return () => window.removeEventListener('ririda:realtime-connected', retry)
  }, [error, retry])

  return { results, error, isLoading: query !== answer.query, retry }
}
