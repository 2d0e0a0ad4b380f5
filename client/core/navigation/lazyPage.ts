import { type ComponentType, createElement, use } from 'react'

/** A component whose code is fetched when it is first shown, or a little before. */
export type LazyPage<Props extends object = object> = ComponentType<Props> & {
  /** Starts to load the code, or joins the load under way. One that has failed is tried again. */
  preload: () => Promise<unknown>
}

/** What the person has opened and is still on its way. The document says so: `data-opening`. */
const opening = new Set<Promise<unknown>>()

export function showOpening(loading: Promise<unknown>) {
  const { dataset } = document.documentElement
  const end = () => {
    opening.delete(loading)
    if (!opening.size) delete dataset.opening
  }
  if (opening.has(loading)) return
  opening.add(loading)
  dataset.opening = 'true'
  loading.then(end, end)
}

/** For so long a failed load stands, until React has drawn what is wrong. To load again at once would go on forever. */
const FAILURE_MS = 1000

/** `lazyPage(() => import('#client/tasks/TaskDetail.tsx'), 'TaskDetail')`: show it within a `Suspense`. */
export function lazyPage<Props extends object>(
  load: () => Promise<{ default: ComponentType<Props> }>,
  name: string,
): LazyPage<Props> {
  let loading: Promise<ComponentType<Props>> | undefined
  let state: 'loading' | 'loaded' | 'failed' = 'loading'
  let failedAt = 0

  function preload() {
    if (loading && state !== 'failed') return loading
    state = 'loading'
    const page = load().then(module => module.default)
    page.then(
      value => {
        state = 'loaded'
        void Object.assign(page, { status: 'fulfilled', value }) // so that `use` has it at once
      },
      () => {
        state = 'failed'
        failedAt = Date.now()
      },
    )
    return (loading = page)
  }

  function Page(props: Props) {
    const hasJustFailed = state === 'failed' && Date.now() - failedAt < FAILURE_MS
    const page = hasJustFailed ? loading! : preload()
    if (state === 'loading') showOpening(page)
    return createElement(use(page), props)
  }
  return Object.assign(Page, { displayName: name, preload })
}
