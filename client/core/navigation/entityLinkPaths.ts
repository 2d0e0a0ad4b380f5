const kinds =
  'n task chat meeting event clip form response session item document message record space folder list view update'
const shortLink = new RegExp(`^/(${kinds.replaceAll(' ', '|')})/[^/]+/?$`, 'i')

/** The short links that notifications and people share: `/task/x7Kq…`. */
export const isNotificationLinkPath = (path: string) => shortLink.test(path)

/** The code of the task that a path such as `/ABC-12` names, or an empty text. */
export const taskCodeFromPath = (path: string) => /^\/([A-Z\d]{2,16}(-[A-Z\d]{1,16}){1,4})\/?$/.exec(path)?.[1] ?? ''
