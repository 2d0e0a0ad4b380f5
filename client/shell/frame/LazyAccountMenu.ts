/*
 * Wraps a dynamic import, so the menu's module is asked for separately.
 */
import { lazyPage } from '#client/core/navigation/lazyPage.ts'

export const LazyAccountMenu = lazyPage(() => import('#client/shell/frame/AccountMenu.tsx'), 'AccountMenu')
