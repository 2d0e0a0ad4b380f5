import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'

/** Whoever opens something new before the server has it comes to the stored one as soon as there is one. */
export function useLastingAddress() {
  const navigate = useNavigate()
  useEffect(() => {
    const follow = ({ detail }: CustomEvent<EntityChangeEvent>) => {
      const { phase, action, mutationId, id } = detail
      if (phase !== 'confirmed' || action !== 'created' || !mutationId || !id) return
      const { pathname, search, hash } = window.location
      const address = pathname + search + hash
      const lasting = address.replace(new RegExp(`${mutationId}(?!\\d)`), id)
      if (lasting !== address) void navigate(lasting, { replace: true })
    }
    window.addEventListener('ririda:entity-changed', follow)
    return () => window.removeEventListener('ririda:entity-changed', follow)
  }, [navigate])
}
