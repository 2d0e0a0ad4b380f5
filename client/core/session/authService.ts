import { httpClient, request } from '#client/core/http/httpClient.ts'
import { gaveUp } from '#client/core/http/RequestError.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'
import { isValidSessionUser, rememberSessionUser } from '#client/core/session/sessionUser.ts'
import type { CodeAnswer, CodeChallenge, CodeChannel, CodeSending } from '#common/account/codes.ts'
import type {
  Account,
  AccountDeletion,
  AccountSecurity,
  DeletionPreview,
  ListedSession,
  Preferences,
  Profile,
  SessionActivity,
  SessionAnswer,
  SignInAnswer,
} from '#common/account/session.ts'

export interface Credentials {
  email: string
  password: string
  remember?: boolean
}

/** What answers the question for a code. */
export interface CodeCredentials extends CodeAnswer {
  /** No code is asked for on this device the next time. */
  remember_mfa?: boolean
}

/** Makes an account for whoever has one of the two links. */
export interface InvitationAnswer {
  invite_token?: string
  email_signup_token?: string
  password: string
  full_name?: string
}

export interface SignUpRequest {
  email: string
  language: string
  /** The handle of somebody to talk to afterwards. */
  contact?: string
  /** The invitation to take up afterwards. */
  invite_token?: string
}

const normalizeUserRecord = (user: Account): Account => ({ ...user, avatar_url: resolveApiUrl(user.avatar_url) })

/** Keeps the session, so that the next request is already made in it. */
async function storeSessionAnswer<Answer extends SignInAnswer>(answer: Answer): Promise<Answer> {
  if (answer.mfaRequired || !isValidSessionUser(answer.user)) return answer
  const user = normalizeUserRecord(answer.user)
  rememberSessionUser(user) // first: when other tabs hear of the token, they look whose it is
  await accessTokenStore.set(answer.token)
  return { ...answer, user }
}

const withoutSession = { withoutSession: true }

/** The signed-in person's account, and the ways into it. */
export const authService = {
  login: async (credentials: Credentials) =>
    storeSessionAnswer(await request<SignInAnswer>('POST', '/auth/login', credentials, undefined, withoutSession)),

  sendMfaCode: (challenge_token: string, channel: CodeChannel) =>
    request<CodeSending>('POST', '/auth/mfa/send', { challenge_token, channel }, undefined, {
      ...withoutSession,
      timeout: 65_000,
    }),
  verifyMfa: async (answer: CodeCredentials) =>
    storeSessionAnswer(await request<SessionAnswer>('POST', '/auth/mfa/verify', answer, undefined, withoutSession)),

  async completeWorkspaceInvite({ email_signup_token: token, ...invitation }: InvitationAnswer) {
    const { password, full_name } = invitation
    const [path, answer] = token
      ? ['/auth/email-signup/complete', { token, password, full_name }]
      : ['/auth/workspace-invite/complete', invitation]
    return storeSessionAnswer(await request<SessionAnswer>('POST', path, answer, undefined, withoutSession))
  },

  /** Whether companies sign in their people here. */
  ssoOptions: () => request<{ available: boolean }>('GET', '/auth/sso/options', undefined, undefined, withoutSession),
  /** Answers where the company asks who the person is. From there they come back to `return_url`. */
  startSso: (attempt: { identifier: string; return_url: string; language: string; native_code_challenge?: string }) =>
    request<{ authorizationUrl?: string }>('POST', '/auth/sso/start', attempt, undefined, withoutSession),
  /** Lets a tab at another host of the product, which holds the secret of the challenge, take up this session. */
  createHandoff: (codeChallenge: string) =>
    request<{ handoffToken: string }>('POST', '/auth/handoff', { codeChallenge }),
  exchangeHandoff: async (handoffToken: string, codeVerifier?: string) =>
    storeSessionAnswer(
      await request<SignInAnswer>(
        'POST',
        '/auth/handoff/exchange',
        { handoffToken, codeVerifier },
        undefined,
        withoutSession,
      ),
    ),

  /** Whether people can make accounts for themselves here. */
  emailSignupOptions: () =>
    request<{ availability: 'available' | 'closed' }>(
      'GET',
      '/auth/email-signup/options',
      undefined,
      undefined,
      withoutSession,
    ),
  requestEmailSignup: (account: SignUpRequest) =>
    request('POST', '/auth/email-signup/request', account, undefined, withoutSession),
  /** Whose address a link has shown to be theirs. */
  previewEmailSignup: (token: string) =>
    request<{ email: string }>(
      'GET',
      `/auth/email-signup/preview?token=${encodeURIComponent(token)}`,
      undefined,
      undefined,
      withoutSession,
    ),
  contactAdmin: (help: { identifier: string; message: string; language: string }) =>
    request('POST', '/auth/contact-admin', help, undefined, withoutSession),

  /** `optional`: nobody may be signed in, and that is fine. */
  async refreshSession({ optional = false } = {}) {
    const token = accessTokenStore.get()
    const answer = await request<SessionAnswer>('POST', '/auth/refresh', {}, undefined, { skipAuthRedirect: optional })
    if (accessTokenStore.get() !== token) throw gaveUp('The session has changed')
    return storeSessionAnswer(answer)
  },

  /** Ends one session. Whoever has signed in since then stays. */
  async logout(token = accessTokenStore.get()) {
    try {
      await httpClient.post('/auth/logout', {}, { headers: { authorization: `Bearer ${token}` } })
    } finally {
      if (accessTokenStore.get() === token) await accessTokenStore.set('')
    }
  },

  activity: () => request<SessionActivity>('GET', '/auth/activity'),
  recordActivity: () => request<SessionActivity>('POST', '/auth/activity', {}),

  me: async () => normalizeUserRecord(await request('GET', '/auth/user')),
  updateUser: async (profile: Partial<Profile>) =>
    normalizeUserRecord(await request('POST', '/auth/user/update', profile)),
  updatePreferences: (preferences: Partial<Preferences>) =>
    request<Account>('POST', '/auth/user/preferences', preferences),
  updateActiveWorkspace: (id: string | null) =>
    request<Account>('POST', '/auth/user/active-workspace', { workspace_id: id?.trim() ?? '' }),

  changePassword: (passwords: { current_password: string; new_password: string }) =>
    request('POST', '/auth/user/password', passwords),
  requestPasswordReset: (account: { identifier: string; language: string }) =>
    request('POST', '/auth/password-reset/request', account),
  /** Refuses a link that works no more, and uses up none. */
  checkPasswordReset: (token: string) =>
    request(
      'GET',
      `/auth/password-reset/preview?token=${encodeURIComponent(token)}`,
      undefined,
      undefined,
      withoutSession,
    ),
  completePasswordReset: (reset: { token: string; new_password: string }) =>
    request('POST', '/auth/password-reset/complete', reset),

  /** Begins to ask for a code, which shows that it is really the person. */
  startStepUp: () => request<CodeChallenge>('POST', '/auth/security/step-up', {}),
  sendSecurityCode: (challenge_token: string, channel: CodeChannel) =>
    request<CodeSending>('POST', '/auth/security/send', { challenge_token, channel }, undefined, {
      skipAuthRedirect: true,
      timeout: 65_000,
    }),
  verifyStepUp: (answer: CodeAnswer) =>
    request('POST', '/auth/security/step-up/verify', answer, undefined, { skipAuthRedirect: true }),

  security: () => request<AccountSecurity>('GET', '/auth/security'),
  /** Sends a code to a new address or number. The first one that an account has is confirmed with the password. */
  startSecurityContact: ({ password, ...contact }: { channel: CodeChannel; destination: string; password?: string }) =>
    request<CodeChallenge>('POST', '/auth/security/contacts/start', { contact, password }, undefined, {
      skipAuthRedirect: true,
      timeout: 65_000,
    }),
  verifySecurityContact: (answer: CodeAnswer) =>
    request<AccountSecurity>('POST', '/auth/security/contacts/verify', answer, undefined, { skipAuthRedirect: true }),
  /** Whether a code is asked for besides the password. */
  setTwoFactor: (choice: { enabled: boolean; password: string }) =>
    request<AccountSecurity>('POST', '/auth/security/enabled', choice, undefined, { skipAuthRedirect: true }),

  accountDeletionPreview: () => request<DeletionPreview>('GET', '/auth/security/account-deletion/preview'),
  accountDeletionStatus: () => request<{ deletion: AccountDeletion | null }>('GET', '/auth/security/account-deletion'),
  requestAccountDeletion: (deletion: { confirmation: string; password: string }) =>
    request<{ deletion: AccountDeletion }>('POST', '/auth/security/account-deletion', deletion),
  cancelAccountDeletion: (password: string) =>
    request<{ deletion: null }>('POST', '/auth/security/account-deletion/cancel', { password }),

  sessions: () => request<ListedSession[]>('GET', '/auth/security/sessions'),
  revokeSession: (id: string) => request('DELETE', `/auth/security/sessions/${encodeURIComponent(id)}`),
  revokeOtherSessions: () => request('POST', '/auth/security/sessions/revoke-others', {}),
}
