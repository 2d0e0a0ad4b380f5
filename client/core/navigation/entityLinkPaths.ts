const kinds =
  'n task chat meeting event clip form response session item document message record space folder list view update'
const shortLink = new RegExp(`^/(${kinds.replaceAll(' ', '|')})/[^/]+/?$`, 'i')

/** The short links that notifications and people share: `/task/x7Kq…`. */
export const isNotificationLinkPath = (path: string) => shortLink.test(path)

/** The code of the task that a path such as `/ABC-12` names, or an empty text. */
export const taskCodeFromPath = (path: string) => /^\/([A-Z\d]{2,16}(-[A-Z\d]{1,16}){1,4})\/?$/.exec(path)?.[1] ?? ''

/** The workspace and the number of the task that an old link names: `/w/7/s/2/l/5/t/214`. */
export function taskNumberFromPath(path: string) {
  const [, workspace = '', number] = /\/w\/([^/]+)\/s\/[^/]+\/l\/[^/]+\/t\/(\d+)\/?$/.exec(path) ?? []
  return workspace ? { workspace_id: decodeURIComponent(workspace), task_number: Number(number) } : undefined
}
