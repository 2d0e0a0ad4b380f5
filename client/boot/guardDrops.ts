/** A file that is dropped beside its place would open instead of the application, with all that somebody has typed. */
export function guardDrops() {
  for (const name of ['dragover', 'drop'] as const)
    window.addEventListener(name, event => {
      const isField = event.target instanceof HTMLInputElement && event.target.type === 'file'
      if (event.defaultPrevented || isField || !event.dataTransfer?.types.includes('Files')) return
      event.preventDefault()
      event.dataTransfer.dropEffect = 'none'
    })
}
