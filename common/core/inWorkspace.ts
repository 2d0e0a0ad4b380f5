/** Names the workspace in which a link opens. Product links carry `workspace` and `workspace_id` with other meanings. */
export const WORKSPACE_URL_PARAMETER = 'ririda_workspace'

/** The address of a page that lies in this workspace, wherever somebody is who opens it. */
export function inWorkspace(url: string, workspace: string | null | undefined) {
  if (!workspace) return url
  const [, page, anchor] = /^([^#]*)(.*)$/s.exec(url)!
  return `${page}${page!.includes('?') ? '&' : '?'}${WORKSPACE_URL_PARAMETER}=${encodeURIComponent(workspace)}${anchor}`
}
