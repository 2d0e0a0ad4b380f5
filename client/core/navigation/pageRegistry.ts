import type { ComponentType } from 'react'
import { type LazyPage, lazyPage } from '#client/core/navigation/lazyPage.ts'

type Properties = Record<string, unknown>

/** Every page by its name, which is the name of its file: `<feature>/pages/MyTasks.tsx` opens at `/MyTasks`. */
export const pageRegistry: Record<string, LazyPage<Properties>> = {}

const names = new Map<string, string>()

/** The start-up hands over the files that it finds; a test of a screen with links hands over what it needs. */
export function registerPages(files: Record<string, () => Promise<{ default: ComponentType<never> }>>) {
  for (const [file, load] of Object.entries(files)) {
    const name = /\b(\w+)(\.tsx)?$/.exec(file)![1]!
    pageRegistry[name] = lazyPage(load as () => Promise<{ default: ComponentType<Properties> }>, name)
    names.set(name.toLowerCase(), name)
  }
}

/** The page that an address or a text such as `ListView?list_id=…` names, in any case of letters. Else an empty text. */
export const findPageName = (page: string) => names.get((/^\/*([^/?#]*)/.exec(page)?.[1] ?? '').toLowerCase()) ?? ''

/** Whether there is such a page. What leads to one that is not there is not drawn. */
export const hasPage = (page: string) => findPageName(page) !== ''

/** Loads the page's code because it will probably be opened soon. */
export async function preloadPage(page: string) {
  await pageRegistry[findPageName(page)]?.preload().catch(() => {}) // it says what is wrong when it is opened
}
