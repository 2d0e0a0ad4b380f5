import { Suspense } from 'react'
import { CreationListPage } from '#client/templates/CreationListPage.tsx'
import { LazyTemplateListPreview } from '#client/templates/LazyTemplateListPreview.ts'
import type { PreviewPage } from '#client/ui/preview/CreationBrowserPreview.tsx'
import type { TemplateItem } from '#common/templates/catalogue.ts'

/** A page for each list that a template brings along. */
export const templateListPages = ({ lists, statuses }: TemplateItem): PreviewPage[] =>
  lists.map(list => ({
    id: list.id,
    label: list.name,
    description: list.tasks.length ? list.summary : undefined, // which speaks of its tasks
    accessibleLabel: [list.name, ...list.tasks].join(', '),
    content: list.tasks.length ? (
      <Suspense>
        <LazyTemplateListPreview list={list} statuses={statuses} />
      </Suspense>
    ) : (
      <CreationListPage />
    ),
  }))
