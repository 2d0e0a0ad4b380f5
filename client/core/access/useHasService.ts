import { useAuth } from '#client/core/session/useAuth.ts'
import type { Service } from '#common/account/session.ts'

/** Whether this server has what something needs: without it, nobody is offered that. */
export const useHasService = (service: Service) => !!useAuth().user?.services?.includes(service)
