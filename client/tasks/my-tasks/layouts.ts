import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { keptLayouts } from '#client/tasks/list/useListLayout.ts'

/** How somebody's own tasks can stand, if not as a plain list. */
export const myLayouts = keptLayouts.filter(({ key }) => key === 'board' || key === 'gantt')

export const MyBoard = lazyPage(() => import('#client/tasks/my-tasks/MyBoard.tsx'), 'MyBoard')
