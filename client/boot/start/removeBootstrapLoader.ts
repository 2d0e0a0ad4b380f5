import { whenPageSettled } from '#client/ui/viewport/whenPageSettled.ts'

let tell = () => {}
/** Comes true when people see the first page. What is not part of it waits for that. */
export const firstPageShown = new Promise<void>(resolve => (tell = resolve))

/** Takes the start page's loading screen away when there is something to see. Answers how to stop waiting for that. */
export function removeBootstrapLoader() {
  const screen = document.querySelector('.ririda-loader-screen--bootstrap')
  const root = document.getElementById('root')
  const show = () => {
    screen?.remove()
    performance.mark('ririda-shown') // what has loaded until here is what people wait for
    tell()
  }
  return screen && root ? whenPageSettled(root, show) : undefined
}
