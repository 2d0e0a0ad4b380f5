/*
 * Wraps the tab bar in a dynamic import; importing its props as a type loads nothing.
 */
import { type LazyPage, lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { PhoneTabsProps } from '#client/shell/frame/PhoneTabs.tsx'

export const LazyPhoneTabs: LazyPage<PhoneTabsProps> = lazyPage(
  () => import('#client/shell/frame/PhoneTabs.tsx'),
  'PhoneTabs',
)
