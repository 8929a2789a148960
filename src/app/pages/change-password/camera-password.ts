export const POLICY_MESSAGE =
  'Password must contain atleast one uppercase letter, one alphabet, one special character & minimum length of 8';
export const CHANGE_FAILED = 'Error in changing the password.Try Again';

/** What a camera takes as its password. */
export const _passwordPolicy = /^(?=.*\d)(?=.*[A-Z])(?=.*[@$!%*#?&])[A-Za-z\d@$!%*#?&]{8,}$/;
