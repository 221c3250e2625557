import { diaryEndpoint, listQuery, pageOf } from './peer'

export const providerEndpoints = [
  diaryEndpoint('GET api/v1/provider', {
    query: listQuery,
    answer: ({ query, diary }) => ({
      data: pageOf(diary.providers, query, (one) => `${one.first_name} ${one.last_name} ${one.email}`),
    }),
  }),
]
