import { useState } from 'react'
import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { isRecord } from '#common/core/isRecord.ts'

const NAME = 'quoteOutput'

/** Which version of a quotation is open as a page to print. The address says it, so that the way back closes it. */
export function useQuoteOutput(record_id: string) {
  const { workspace } = useWorkspaceAccess()
  const [query, setQuery] = useSearchParams()
  const { state } = useLocation()
  const navigate = useNavigate()
  const named = query.get(NAME) ?? ''
  const before = `${workspace?.id}:${record_id}:`
  const version = named.startsWith(before) ? Number(named.slice(before.length)) : 0
  const isOpen = Number.isInteger(version) && version > 0
  const [wasOpen, setWasOpen] = useState(isOpen)
  if (isOpen && !wasOpen) setWasOpen(true)
  const change = (value?: string) => (now: URLSearchParams) => {
    const next = new URLSearchParams(now)
    if (value) next.set(NAME, value)
    else next.delete(NAME)
    return next
  }
  return {
    version: isOpen ? version : undefined,
    wasOpen,
    open(version: number) {
      const value = `${before}${version}`
      setQuery(change(value), { state: { [NAME]: value } })
    },
    close() {
      if (isRecord(state) && state[NAME] === named) void navigate(-1)
      else setQuery(change(), { replace: true })
    },
  }
}
