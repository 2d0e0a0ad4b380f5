// PROVISIONAL: one workspace, and a token that somebody puts into the browser by hand.

export const accessTokenStore = {
  get: () => localStorage.getItem('access_token') ?? '',
  async set(token: string) {
    localStorage.setItem('access_token', token)
  },
}

export const getActiveWorkspaceId = () => 'workspace'
