import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { appNavigationUrl } from '#client/core/navigation/appAddresses.ts'
import { markAppShellAffinity } from '#client/core/navigation/appShell.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'

interface AppTabLinkProps extends Omit<ComponentProps<typeof Link>, 'to'> {
  app?: string
  page: string
}

/** Where a link to a page of an app goes. While there is no such page it is the start page. */
export const appTabAddress = (app: string, page: string) => (hasPage(page) ? appNavigationUrl(app, page) : '/')

/** Leads to a page of an app, also where that app has a host of its own. */
export const AppTabLink = ({ app = 'home', page, onClick, ...props }: AppTabLinkProps) => (
  <Link
    to={appTabAddress(app, page)}
    onClick={event => {
      markAppShellAffinity()
      onClick?.(event)
    }}
    {...props}
  />
)
