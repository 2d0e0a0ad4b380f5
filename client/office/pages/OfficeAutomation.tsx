import '#client/ui/kit/Tabs.css'
import { Activity, useEffect, useRef, useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/copy.ts'
import { RiridaOffice } from '#client/ui/icons/RiridaOffice.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import type { OfficePage } from '#client/ui/sections/OfficeTab.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** Every Something.office.ts of the client, wherever it lies, is a page of the office. */
const files = import.meta.glob<OfficePage>('../../**/*.office.ts', { import: 'default', eager: true })

const allPages = Object.entries(files).map(([file, { load, ...page }]) => ({
  ...page,
  file,
  Page: lazyPage(load, file),
}))
const allTabs = allPages.flatMap(page => page.tabs.map(tab => ({ ...tab, page }))).toSorted((a, b) => a.order - b.order)

/** The office work of the workspace, behind one row of tabs. */
export default function OfficeAutomation() {
  const { workspace, accountId } = useWorkspaceAccess()
  // Nothing that was typed for one workspace or by one person is left for another.
  return <Office key={`${accountId}:${workspace?.id}`} />
}

function Office() {
  const t = useText()
  const { language } = useLanguage()
  const access = useWorkspaceAccess()
  const [search] = useSearchParams()
  const tabs = access.loading ? [] : allTabs.filter(({ page }) => page.isShown(access))
  const open = tabs.find(({ key }) => key === search.get('tab')) ?? tabs[0]
  const [opened, setOpened] = useState<ReadonlyMap<string, string>>(new Map())
  // Pages that were left keep the tab that they had.
  if (open && opened.get(open.page.file) !== open.key) setOpened(new Map([...opened, [open.page.file, open.key]]))

  const openLink = useRef<HTMLAnchorElement>(null)
  useEffect(() => {
    openLink.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [open?.key])

  function addressOf(tab: string) {
    const query = new URLSearchParams(search)
    query.set('tab', tab)
    // These lead into a form, which is on another tab.
    query.delete('formId')
    query.delete('form_id')
    return { search: query.toString() }
  }

  return (
    <AppPage>
      <AppPageHeader
        icon={RiridaOffice}
        title={t('Office Automation')}
        description={t('Organization, official records, forms, correspondence and processes')}
      />
      <nav aria-label={t('Office Automation')} className="rd-tabs md:gap-xs">
        {tabs.map(({ key, title, page }) => (
          <Link
            key={key}
            ref={key === open?.key ? openLink : undefined}
            to={addressOf(key)}
            aria-current={key === open?.key ? 'page' : undefined}
            onPointerEnter={() => void page.Page.preload().catch(() => {})} // it says what is wrong when it is opened
            onFocus={() => void page.Page.preload().catch(() => {})}
            className="rd-tab"
          >
            {pickLanguageText(language, ...title)}
          </Link>
        ))}
      </nav>
      {access.loading && <PageLoader variant="rows" />}
      {allPages.map(({ file, Page }) => {
        const tab = opened.get(file)
        return (
          tab &&
          tabs.some(({ page }) => page.file === file) && (
            <Activity key={file} mode={file === open?.page.file ? 'visible' : 'hidden'}>
              <LateContent name={file} waiting={<PageLoader variant="rows" />}>
                <Page tab={tab} />
              </LateContent>
            </Activity>
          )
        )
      })}
    </AppPage>
  )
}
