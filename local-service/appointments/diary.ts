import { perClient } from '../core/perClient'
import { sampleDiary } from './sample/diary'

/** All that the appointment server keeps for an account. */
export const diaryOf = perClient(sampleDiary)
