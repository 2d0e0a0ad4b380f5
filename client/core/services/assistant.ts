import { at, read, send } from '#client/core/services/serviceCalls.ts'

/** It thinks before it answers. */
const thinking = { timeout: 120_000 }
const calling = { timeout: 60_000 }

/** What guests of a meeting may ask with the token of their call, and everybody else in their own name. */
const representative = (callToken?: string) =>
  callToken ? '/assistant/meeting-representatives/public' : '/assistant/meeting-representatives'

export const assistant = {
  run: (run?: object) => send('POST', '/assistant/runs', run, thinking),
  history: (workspace_id: string, limit = 20) => read('/assistant/runs', { workspace_id, limit }),
  requests: (workspace_id: string, limit = 100) => read('/assistant/requests', { workspace_id, limit }),
  sessions: (workspace_id: string, limit = 30) => read('/assistant/sessions', { workspace_id, limit }),
  sessionMessages: (workspace_id: string, sessionId: string) =>
    read(at`/assistant/sessions/${sessionId}`, { workspace_id }),

  memories: (workspace_id: string) => read('/assistant/memories', { workspace_id }),
  forgetMemory: (workspace_id: string, id: string) =>
    send('DELETE', at`/assistant/memories/${id}?workspace_id=${workspace_id}`),
  clearMemories: (workspace_id: string) => send('POST', '/assistant/memories/clear', { workspace_id }),
  editMemory: (workspace_id: string, id: string, content: string) =>
    send('POST', at`/assistant/memories/${id}/edit`, { workspace_id, content }),

  confirmProposal: (id: string) => send('POST', at`/assistant/proposals/${id}/confirm`, { confirm: true }, thinking),
  /** Somebody has said aloud that they agree. */
  confirmLatestProposal: (
    workspace_id: string,
    proposal_id: string | null = null,
    confirmation_text = '',
    session_id: string | null = null,
  ) =>
    send(
      'POST',
      '/assistant/proposals/confirm-latest',
      { workspace_id, proposal_id, confirm: true, confirmation_source: 'voice', confirmation_text, session_id },
      thinking,
    ),

  createRealtimeCall: (call?: object) => send('POST', '/assistant/realtime/calls', call, calling),
  saveTranscript: (transcript?: object) => send('POST', '/assistant/realtime/transcripts', transcript),
  prepareMeetingRepresentative: (call_id: string, callToken = '') =>
    send('POST', `${representative(callToken)}/prepare`, { call_id, call_token: callToken || undefined }),
  createMeetingRepresentativeRealtimeCall: (call: object, call_token: string) =>
    send('POST', `${representative(call_token)}/realtime/calls`, { ...call, call_token }, calling),
  saveMeetingRepresentativeTranscript: (transcript: object, call_token: string) =>
    send('POST', `${representative(call_token)}/realtime/transcripts`, { ...transcript, call_token }),

  meetingActionState: (workspace_id: string, meetingId: string) =>
    read(at`/assistant/meetings/${meetingId}/actions`, { workspace_id }),
  meetingAction: (meetingId: string, action?: object) =>
    send('POST', at`/assistant/meetings/${meetingId}/actions`, action, thinking),
  meetingJobs: (workspace_id: string) => read('/assistant/meeting-jobs', { workspace_id }),
  meetingEvidence: (workspace_id: string, jobId: string) =>
    read(at`/assistant/meeting-jobs/${jobId}/evidence`, { workspace_id }),
  retryMeetingJob: (workspace_id: string, jobId: string) =>
    send('POST', at`/assistant/meeting-jobs/${jobId}/retry`, { workspace_id }),
  proposeMeetingFollowUp: (workspace_id: string, jobId: string, followUp?: object) =>
    send('POST', at`/assistant/meeting-jobs/${jobId}/follow-up`, { ...followUp, workspace_id }),
  preparationMeetings: (workspace_id: string) => read('/assistant/preparation-meetings', { workspace_id }),
  meetingPreparation: (workspace_id: string, meetingId: string) =>
    read(at`/assistant/meeting-preparation/${meetingId}`, { workspace_id }),
  updateMeetingPreparation: (workspace_id: string, meetingId: string, preparation?: object) =>
    send('POST', at`/assistant/meeting-preparation/${meetingId}`, { ...preparation, workspace_id }, thinking),

  preferences: (workspace_id: string) => read('/assistant/preferences', { workspace_id }),
  updatePreferences: (workspace_id: string, settings: object) =>
    send('POST', '/assistant/preferences', { workspace_id, settings }),
  assistantScopeOptions: (workspace_id: string) => read('/assistant/scope-options', { workspace_id }),
  dailyBriefing: (workspace_id: string, language: string) => read('/assistant/briefing', { workspace_id, language }),
}
