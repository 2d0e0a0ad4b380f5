import { type LazyPage, lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { SimpleNavigationProps } from '#client/shell/simple/SimpleNavigation.tsx'

export const LazySimpleNavigation: LazyPage<SimpleNavigationProps> = lazyPage(
  () => import('#client/shell/simple/SimpleNavigation.tsx'),
  'SimpleNavigation',
)
