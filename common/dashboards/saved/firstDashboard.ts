/** What a workspace's first dashboard is called until somebody names it. Screens translate it. */
export const FIRST_DASHBOARD_NAME = 'Work'
