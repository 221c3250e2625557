import { brandEndpoints } from './brand'
import { passwordEndpoints } from './passwords'
import { signInEndpoints } from './signIn'
import { signUpEndpoints } from './signUp'

export const sessionArea = [...signInEndpoints, ...passwordEndpoints, ...signUpEndpoints, ...brandEndpoints]
