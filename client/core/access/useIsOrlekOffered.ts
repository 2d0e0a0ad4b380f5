import { isOrlekOffered } from '#client/core/access/orlek.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

/** See `isOrlekOffered`. */
export const useIsOrlekOffered = () => isOrlekOffered(useAuth().user)
