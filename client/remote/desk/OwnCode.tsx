import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { currentHostPage } from '#client/core/navigation/productHosts.ts'
import { useText } from '#client/remote/copy.ts'
import type { OpenDesk } from '#client/remote/desk/currentDesk.ts'
import { EndButton } from '#client/remote/desk/EndButton.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { AppPanel } from '#client/ui/kit/AppPanel.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

/** The address that brings the other person here, with the code filled in. */
function invitationTo(code: string) {
  const page = currentHostPage() === 'RemoteDesk' ? '' : 'RemoteDesk'
  return new URL(createPageUrl(page, { code, mode: 'viewer' }), window.location.origin).href
}

/** The host gives the code away, and waits. */
export function OwnCode({ code, open }: { code: string; open: OpenDesk }) {
  const t = useText()
  const copy = () =>
    attempt(() => writeClipboardText(invitationTo(code)), {
      done: t('Invitation copied'),
      failed: t('The invitation was not copied'),
    })
  return (
    <AppPanel className="flex flex-col items-center gap-md">
      <h2 className="type-h3">{t('Your code')}</h2>
      <output className="remote-code" dir="ltr" aria-label={code.split('').join(' ')}>
        {code.slice(0, 4)} {code.slice(4)}
      </output>
      <p className="text-muted">{t('It lets in one person within 15 minutes.')}</p>
      <div className="flex flex-wrap justify-center gap-sm">
        <Button size="sm" onClick={() => void copy()}>
          {t('Copy invitation')}
        </Button>
        <EndButton open={open} />
      </div>
    </AppPanel>
  )
}
