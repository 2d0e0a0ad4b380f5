import { useSearchParams } from 'react-router'

/** The conversation that the address of a record names: just that one is open there. An email says its thread. */
export const useNamedConversation = () => useSearchParams()[0].get('conversation') ?? undefined
