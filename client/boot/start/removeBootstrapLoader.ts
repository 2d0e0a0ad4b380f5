import { whenPageSettled } from '#client/ui/viewport/whenPageSettled.ts'

/** Takes the start page's loading screen away when there is something to see. Answers how to stop waiting for that. */
export function removeBootstrapLoader() {
  const screen = document.querySelector('.ririda-loader-screen--bootstrap')
  const root = document.getElementById('root')
  return screen && root ? whenPageSettled(root, () => screen.remove()) : undefined
}
