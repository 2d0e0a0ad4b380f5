import { whenPageSettled } from '#client/ui/viewport/whenPageSettled.ts'

/** Takes the start page's loading screen away when there is something to see. Answers how to stop waiting for that. */
export function removeBootstrapLoader() {
  const screen = document.querySelector('.ririda-loader-screen--bootstrap')
  const root = document.getElementById('root')
  const show = () => {
    screen?.remove()
    performance.mark('ririda-shown') // what has loaded until here is what people wait for
  }
  return screen && root ? whenPageSettled(root, show) : undefined
}
