import '#client/documents/shared/DocumentTabs.css'
import '#client/ui/kit/Tabs.css'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/documents/shared/copy.ts'

const pages = [
  ['Documents', 'Files'],
  ['Docs', 'Docs'],
  ['Canvases', 'Whiteboards'],
] as const

interface DocumentTabsProps {
  current: (typeof pages)[number][0]
  /** Icon buttons at the end of the line. */
  children?: ReactNode
}

/** Files, docs and whiteboards lead to each other: no other way leads to the last two. */
export function DocumentTabs({ current, children }: DocumentTabsProps) {
  const t = useText()
  return (
    <div className="document-tabs">
      <nav aria-label={t('Documents')} className="rd-tabs">
        {pages.map(
          ([page, name]) =>
            hasPage(page) && (
              <Link
                key={page}
                to={createPageUrl(page)}
                aria-current={page === current ? 'page' : undefined}
                className="rd-tab"
              >
                {t(name)}
              </Link>
            ),
        )}
      </nav>
      {children}
    </div>
  )
}
