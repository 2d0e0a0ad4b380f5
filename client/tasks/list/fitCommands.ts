/** From all words in one line, over icons alone, to words in a line of their own, and icons there. */
const forms = ['words', 'icons', 'below', 'icons-below']

/** Shortens the commands above a list just as far as they need it: that depends on the language, and on how many statuses it has. */
export function fitCommands(commands: HTMLElement) {
  const filters = commands.querySelector('.task-commands-filters')
  for (const form of forms) {
    commands.dataset.form = form
    if ([filters, commands].every(each => !each || each.scrollWidth <= each.clientWidth)) return
  }
}
