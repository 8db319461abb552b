import {send} from '@/api/send';
import {showToast} from '@/core/toast';
import {COUNTRY_CODE} from './contact';
import type {ApplicationMembers, LoginContext} from './LoginContext';
import type {LoginAccess} from './loginAccess';

// What is undefined is left out of the body.
const applicantOf = ({loginMethod, loginForm}: LoginContext) => ({
  email: loginMethod === 'email' ? loginForm.email.trim() : undefined,
  phone: loginMethod === 'phone' ? COUNTRY_CODE + loginForm.phone.trim() : undefined,
});

function answersOf({userType, organizationName, jobTitle, purpose, sourceChannel}: LoginContext) {
  return {
    user_type: userType,
    organization_name: userType === 'organization' ? organizationName.trim() : undefined,
    job_title: jobTitle.trim() || undefined,
    usage_purpose: purpose.trim(),
    source_channel: sourceChannel.trim() || undefined,
  };
}

export function createApplicationMembers({get, set, held}: LoginAccess): ApplicationMembers {
  return {
    userType: 'individual',
    setUserType: userType => set({userType}),
    organizationName: '',
    setOrganizationName: organizationName => set({organizationName}),
    jobTitle: '',
    setJobTitle: jobTitle => set({jobTitle}),
    purpose: '',
    setPurpose: purpose => set({purpose}),
    sourceChannel: '',
    setSourceChannel: sourceChannel => set({sourceChannel}),
    submitting: false,
    setSubmitting: submitting => set({submitting}),
    submitSuccess: false,
    setSubmitSuccess: submitSuccess => set({submitSuccess}),

    async handleSubmitRegistration() {
      set({submitting: true});
      const {oauthLogin} = get();
      const applicant = oauthLogin ? {user_id: held.authDataTemp?.userId} : applicantOf(get());
      const {error} = await send({
        method: 'POST',
        path: oauthLogin ? '/auth/v2/registration-oauth' : '/auth/registrations',
        body: {...applicant, ...answersOf(get())},
        isPublic: true,
      });
      if (error) showToast(error, 'error');
      else set({oauthLogin: false});
      set({submitting: false, submitSuccess: !error});
    },
  };
}
