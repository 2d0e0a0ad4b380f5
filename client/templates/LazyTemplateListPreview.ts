import { lazyPage } from '#client/core/navigation/lazyPage.ts'

/** All views of tasks come along with it. */
export const LazyTemplateListPreview = lazyPage(
  () => import('#client/templates/TemplateListPreview.tsx'),
  'TemplateListPreview',
)
