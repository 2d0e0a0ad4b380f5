import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useOwnSession } from '#client/remote/ownSession.ts'

const RemoteDock = lazyPage(() => import('#client/remote/desk/RemoteDock.tsx'), 'RemoteDock')

/** On every page a remote session goes on, and can be ended. */
export default function RemoteOverPages() {
  const own = useOwnSession()
  const { user } = useAuth()
  return <Suspense>{own && user?.email && <RemoteDock key={own.id} id={own.id} email={user.email} />}</Suspense>
}
