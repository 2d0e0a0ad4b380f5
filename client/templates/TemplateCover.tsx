/*
 * Shows a small picture of a template for its card. Saved templates are drawn live as a task
 * sheet, and the others use an image file picked by language, kind and id. If that image fails to
 * load, an icon and the name take its place.
 */
import { Suspense, useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { TemplateKindIcon } from '#client/templates/templateKinds.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'

const TaskSheet = lazyPage(() => import('#client/templates/TaskSheet.tsx'), 'TaskSheet')

/** What a template looks like, in small: of built-in ones a picture, and of those that people save the task itself. */
export function TemplateCover({ item }: { item: TemplateItem }) {
  const { language } = useLanguage()
  // Starts as false so that the image is tried first, and its error event switches to the icon and
  // name.
  const [isMissing, setIsMissing] = useState(false)
  // Stands below the hooks, which must run in the same order on each render. The sheet is inert
  // because the cover lies inside a card's button: nothing in it may take the focus or a press.
  if (item.savedId)
    return (
      <span className="template-cover" inert>
        <Suspense>
          <TaskSheet item={item} />
        </Suspense>
      </span>
    )
  // For the list software-1 in English the path is /template-thumbnails/en/list-software-1.webp,
  // so each language needs its own file.
  return (
    <span className="template-cover" aria-hidden>
      {isMissing ? (
        <span className="template-cover-missing">
          <TemplateKindIcon item={item} size={24} />
          <bdi>{item.name}</bdi>
        </span>
      ) : (
        <img
          src={`/template-thumbnails/${language}/${item.kind}-${item.id}.webp`}
          alt=""
          loading="lazy"
          decoding="async"
          onError={() => setIsMissing(true)}
        />
      )}
    </span>
  )
}
