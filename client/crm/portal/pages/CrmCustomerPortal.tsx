import '#client/crm/portal/portal.css'
import { Suspense, useEffect, useState } from 'react'
import { PasswordPage, SignInPage } from '#client/account/shared/SignInPage.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { capturedPortalInvitation } from '#client/core/navigation/portalLinks.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/portal/copy.ts'
import { askForPortalAccount, previewPortalInvite } from '#client/crm/portal/data.ts'
import { PortalChoice } from '#client/crm/portal/PortalChoice.tsx'
import { PortalEntrance } from '#client/crm/portal/PortalEntrance.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

/** The page on which customers of a workspace follow what is shared with them. Without one, they are asked which. */
export default function CrmCustomerPortal({ workspaceId = '' }: { workspaceId?: string }) {
  const { user, isLoadingAuth } = useAuth()
  // It has done its part once somebody has joined, and then opens nothing more.
  const [token, setToken] = useState(capturedPortalInvitation)
  useEffect(() => {
    const follow = () => setToken(capturedPortalInvitation())
    window.addEventListener('hashchange', follow)
    return () => window.removeEventListener('hashchange', follow)
  }, [])
  // Somebody who has signed in before is asked for nothing while the server says who they are.
  if (!user && isLoadingAuth && accessTokenStore.get()) return <PageLoader fullscreen />
  return (
    <Suspense fallback={<PageLoader fullscreen />}>
      {user?.must_change_password ? (
        <PasswordPage />
      ) : user && !workspaceId ? (
        <PortalChoice />
      ) : user ? (
        <PortalEntrance key={`${workspaceId} ${user.id}`} workspaceId={workspaceId} token={token} />
      ) : token ? (
        <InvitedSignIn key={token} workspace_id={workspaceId} token={token} />
      ) : (
        <SignInPage />
      )}
    </Suspense>
  )
}

/** Whoever holds the link reads who has invited them, and can have an account made for the address that was invited. */
function InvitedSignIn(link: { workspace_id: string; token: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error } = useAnswer(() => previewPortalInvite(link))
  if (!answer && !error) return <PageLoader fullscreen />
  if (!answer)
    return (
      <SignInPage
        notice={
          isRefusedAccess(error)
            ? t('This invitation was used or has ended. If you have joined with it, sign in.')
            : undefined
        }
      />
    )
  const { name, email } = answer
  const invitation = {
    token: link.token,
    recipientEmail: email,
    hasAccount: true, // nobody learns by the link whether they have one
    workspace: { id: link.workspace_id, name },
    askForAccount: () => askForPortalAccount({ ...link, language }),
  }
  return <SignInPage invitation={invitation} onSignedIn={() => {}} />
}
