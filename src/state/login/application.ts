import type {Contact} from '@/api/auth';
import {send} from '@/api/send';
import {refusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {contactError, contactOf, methodOf} from './contact';
import type {ApplicationMembers, LoginContext} from './LoginContext';
import type {LoginAccess} from './loginAccess';

/** Whether the sign-in has told who applies. */
export const isApplicantKnown = ({oauthLogin, loginMethod, loginForm}: LoginContext): boolean =>
  oauthLogin || !contactError(loginMethod, loginForm);

/** The applicant's contact, or what is wrong with it: decisions go by it. */
function applicantOf({loginMethod, loginForm, applicantContact: text}: LoginContext): Contact | string {
  if (!contactError(loginMethod, loginForm)) return contactOf(loginMethod, loginForm);
  if (!text.trim()) return '请输入您的手机号或邮箱地址';
  const form = {...loginForm, email: text, phone: text};
  return contactError(methodOf(text), form) ?? contactOf(methodOf(text), form);
}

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
    applicantContact: '',
    setApplicantContact: applicantContact => set({applicantContact}),
    submitting: false,
    setSubmitting: submitting => set({submitting}),
    submitSuccess: false,
    setSubmitSuccess: submitSuccess => set({submitSuccess}),

    async handleSubmitRegistration() {
      const {oauthLogin} = get();
      const contact = oauthLogin ? undefined : applicantOf(get());
      if (typeof contact === 'string') return showToast(contact, 'error');
      const {type: _, ...applicant} = contact ?? {type: 'user', user_id: held.authDataTemp?.userId};
      set({submitting: true});
      const {error} = await send({
        method: 'POST',
        path: oauthLogin ? '/auth/v2/registration-oauth' : '/auth/registrations',
        body: {...applicant, ...answersOf(get())},
        isPublic: true,
      });
      if (error) showToast(refusalText(error, '提交失败，请稍后重试'), 'error');
      else set({oauthLogin: false});
      set({submitting: false, submitSuccess: !error});
    },
  };
}
