import type { ComponentProps, MouseEvent } from 'react'
import { Link } from 'react-router'
import { appNavigationUrl, isOtherAppUrl } from '#client/core/navigation/appAddresses.ts'
import { markAppShellAffinity } from '#client/core/navigation/appShell.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { openAppUrlWithHandoff } from '#client/ui/frame/openAppUrlWithHandoff.ts'

interface AppTabLinkProps extends Omit<ComponentProps<typeof Link>, 'to'> {
  app?: string
  page: string
}

/** Where a link to a page of an app goes. While there is no such page it is the start page. */
export const appTabAddress = (app: string, page: string) => (hasPage(page) ? appNavigationUrl(app, page) : '/')

/** Leads to a page of an app, also where that app has a host of its own. */
export function AppTabLink({ app = 'home', page, onClick, ...props }: AppTabLinkProps) {
  const address = appTabAddress(app, page)
  function follow(event: MouseEvent<HTMLAnchorElement>) {
    onClick?.(event)
    const opensElsewhere = event.altKey || event.ctrlKey || event.metaKey || event.shiftKey
    if (event.defaultPrevented || opensElsewhere) return
    if (!isOtherAppUrl(address)) return markAppShellAffinity()
    event.preventDefault()
    openAppUrlWithHandoff(address)
  }
  return <Link to={address} onClick={follow} {...props} />
}
